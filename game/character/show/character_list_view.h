// The player's cards. Other screens send the player here to choose one (card_question.h); without a question the list
// leads to their growth (held, a card is shown), sets the favourite, and turns cards into points.
#pragma once
#include <set>

#include "engine/ui/list.h"
#include "game/character/card_question.h"
#include "game/character/show/filter_sort.h"
#include "game/gui/scene_view.h"
#include "game/icons/masked_character_icon.h"

class CharacterListView : public BaseSceneView {
  PARTS(Text, characterCountLabel, characterLimitLabel, warning, favoriteChangeAdvice)
  PARTS(List, characterItemListView)
  PARTS(FilterSort, filterSort)
  PARTS(BarButton, favoriteButton, exchangeButton)

  PARTS(Node, askersFooter)
  PARTS(Node, exchangePointFooter)
  PARTS(Text, exchangePointLabel, exchangeAddPointLabel)
  PARTS(PickButton, exchangeNToggle, exchangeRToggle, exchangeSkillMaxToggle)
  PARTS(BarButton, exchangePointResetButton, exchangePointExecuteButton, exchangePointGoExchangeShopButton)

 public:
  Task<> Initialize() override;
  bool BackScene() override;
  std::string Title() const override;
  TutorialEnums::FunctionType Explains() const override;

 protected:
  void ShowRecord() override;
  void Frame(float seconds) override;

 private:
  void Follow();  // the question
  void SetMode(CharacterEnums::Modes mode);
  void UpdateView(Reader from = Reader::Top);
  void ShowCards(UserCharacters cards, Reader from);
  void FillIcon(MaskedCharacterIcon& icon, const UserCharacterPtr& card);
  CardMarks MarksFor(const UserCharacterModel& card) const;
  UserCharacterPtr Advised() const;
  Task<> Tap(UserCharacterPtr card);
  Task<> ChangeFavorite(UserCharacterPtr card);

  // Turning cards into points.
  Task<> MarkForExchange(UserCharacterPtr card);
  void Mark(const UserCharacterModel& card, bool on);
  void MarkAll(const std::function<bool(const UserCharacterModel&)>& which, bool on);
  void MarkTwinsOfComplete(bool on);
  void ResetExchange();
  void UpdateDisplayForExchangePoint();
  UserCharacters Marked() const;
  Task<> Exchange();

  CardQuestion& Question() { return Given(SceneNames::CharacterList); }
  const CardQuestion& Question() const { return Given(SceneNames::CharacterList); }
  CharacterEnums::Modes _mode = {};  // the question's, until the player goes over to the conversion
  bool _isFavoriteMode = false;
  bool _cameFromList = false;  // back leads from the conversion to the list
  std::string _seenUntil;      // cards that came later are new
  UserCharacters _userCharacters;
  UserCharacterPtr _advised;
  std::set<std::string> _marked;  // for the exchange
};
