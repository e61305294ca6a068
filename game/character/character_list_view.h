// The player's cards. Other screens send the player here to choose one of them, or to turn some into points. They set
// the mode, and note on the cards which ones can be chosen (CanDeckSet, CanLinkSet, IsTraining).
#pragma once
#include "engine/ui/list.h"
#include "game/character/filter_sort.h"
#include "game/character/masked_character_icon.h"
#include "game/gui/scene_view.h"

// The card chosen here for the screen before, which takes it when it is shown again.
inline constexpr Key<std::string> ChosenCharacter{"CHARACTER_CHOSEN"};
// The card whose links are chosen.
inline constexpr Key<UserCharacterPtr> CharacterLinkBase{"CHARACTER_LINK_BASE_ONE"};

class CharacterListView : public BaseSceneView {
  PARTS(Text, characterCountLabel, characterLimitLabel, warning, favoriteChangeAdvice)
  PARTS(List, characterItemListView)
  PARTS(FilterSort, filterSort)
  PARTS(BarButton, favoriteButton, exchangeButton)

  PARTS(Node, exchangePointFooter)
  PARTS(Text, exchangePointLabel, exchangeAddPointLabel)
  PARTS(PickButton, exchangeNToggle, exchangeRToggle, exchangeSkillMaxToggle)
  PARTS(BarButton, exchangePointResetButton, exchangePointExecuteButton)

 public:
  Task<> Initialize() override;
  bool BackScene() override;
  std::string Title() const override;

 protected:
  void Shown() override;
  void Destroyed() override;

 private:
  void SetMode(CharacterEnums::Modes mode);
  void UpdateView();
  void ShowCards(UserCharacters cards);
  void FillIcon(MaskedCharacterIcon& icon, const UserCharacterPtr& card);
  Task<> Choose(UserCharacterPtr card);
  Task<> ChangeFavorite(UserCharacterPtr card);
  void OpenDetail(UserCharacterPtr card);

  // Turning cards into points: what is marked among the cards on show.
  Task<> MarkForExchange(UserCharacterPtr card);
  void MarkAll(const std::function<bool(const UserCharacterModel&)>& which, bool on);
  void MarkTwinsOfComplete(bool on);
  void ResetExchange();
  void UpdateDisplayForExchangePoint();
  UserCharacters Marked() const;
  Task<> Exchange();

  CharacterEnums::Modes _mode = CharacterEnums::Modes::Normal;
  bool _isFavoriteMode = false;
  bool _cameFromList = false;  // back leads from the conversion to the list
  std::string _seenUntil;      // cards that came later are new
  UserCharacters _userCharacters;
};
