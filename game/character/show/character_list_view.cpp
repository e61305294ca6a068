#include "game/character/show/character_list_view.h"

#include <algorithm>

#include "engine/scene/input_guards.h"
#include "game/character/card_question.h"
#include "game/character/card_screens.h"
#include "game/character/character_manager.h"
#include "game/character/show/favorite_character_popup.h"
#include "game/character/show/point_conversion.h"
#include "game/collection/show/exchange_shop_popup.h"
#include "game/core/display_texts.h"
#include "game/core/preference.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/master/reward_rows.h"
#include "game/player/contents.h"
#include "game/player/user_manager.h"

using enum CharacterEnums::Modes;

std::string CharacterListView::Title() const {
  if (_mode == Normal && Question().Marks) return "お気に入り変更";
  constexpr std::string_view titles[] = {"", "ポイント変換", "修行", "編成", "編成", "編成"};
  return std::string(titles[std::clamp(int(_mode), 0, 5)]);
}

TutorialEnums::FunctionType CharacterListView::Explains() const {
  return _mode == ExchangePoint                     ? TutorialEnums::FunctionType::PointExchange
         : _mode == CharacterEnums::Modes::Training ? TutorialEnums::FunctionType::Training
                                                    : TutorialEnums::FunctionType::None;
}

Task<> CharacterListView::Initialize() {
  const Preference<std::string> seen("characters_seenUntil");
  const std::string now = App::Get<ServerTimer>().ToString();
  _seenUntil = seen.Get(now);
  seen.Set(now);

  favoriteButton.OnClick([this] {
    _isFavoriteMode = !_isFavoriteMode;
    SetMode(Normal);
  });
  exchangeButton.OnClick([this] {
    _cameFromList = true;
    SetMode(ExchangePoint);
  });
  exchangeNToggle.OnClick([this] {
    MarkAll([](const auto& card) { return card.Rarity() <= CharacterEnums::Rarity::N; }, exchangeNToggle.On);
  });
  exchangeRToggle.OnClick([this] {
    MarkAll([](const auto& card) { return card.Rarity() <= CharacterEnums::Rarity::R; }, exchangeRToggle.On);
  });
  exchangeSkillMaxToggle.OnClick([this] { MarkTwinsOfComplete(exchangeSkillMaxToggle.On); });
  exchangePointResetButton.OnClick([this] { ResetExchange(); });
  exchangePointExecuteButton.OnClick([this] { return Exchange(); });
  exchangePointGoExchangeShopButton.OnClick([] { return OpenExchangeShop(StarShop); });
  if (!Question().Marks) LastAsker.Drop();  // an earlier asker gets no card from here
  Follow();
  co_return;
}

void CharacterListView::Follow() {
  for (Node* before : std::vector(askersFooter.Children())) before->Destroy();
  askersFooter.Show(bool(Question().Footer));
  if (Question().Footer) Question().Footer(askersFooter);
  SetMode(Question().Mode);
}

void CharacterListView::ShowRecord() { UpdateView(Reader::Keep); }

// Once the asker has gone, the list is the player's own again, and the asker's footer goes. Not while input is off,
// since the list may be closing.
void CharacterListView::Frame(float) {
  if (Question().Marks && !WhoAsks() && App::Get<InputGuards>().IsOpen()) {
    Question() = {};
    Follow();
  }
}

bool CharacterListView::BackScene() {
  if (_mode != ExchangePoint || !_cameFromList) return false;
  ResetExchange();
  SetMode(Normal);
  return true;
}

void CharacterListView::SetMode(CharacterEnums::Modes mode) {
  _mode = mode;
  _isFavoriteMode &= mode == Normal;
  if (IsVisible()) UpdateHeader();
  const bool isAsked = bool(Question().Marks);
  favoriteButton.Show(mode == Normal && !isAsked);
  favoriteButton.Style(_isFavoriteMode ? "selected" : "secondary");
  favoriteChangeAdvice.Show(_isFavoriteMode || (mode == Normal && isAsked));
  exchangeButton.Show(mode == Normal && !isAsked);
  exchangePointFooter.Show(mode == ExchangePoint);
  if (IsVisible()) UpdateView();
}

void CharacterListView::UpdateView(Reader from) {
  UserCharacters cards = PlayersCards();
  const UserModel& user = App::Get<UserManager>().GetUser();
  const int limit = int(Owned(RoomForCards));
  characterCountLabel.Set(ToCurrencyString(std::int64_t(cards.size())));
  characterLimitLabel.Set(Format("/ {0}", limit));
  const bool isGuided = !user.IsFinishedTutorial();  // a filter must not hide the card that the tutorial points at
  if (!isGuided) cards = DefineNormalizedUserCharacters(std::move(cards));
  filterSort.Initialize(FilterType::UserCharacterModel, [this, cards, from, isGuided,
                                                         isChange = false](const FilterSortContext& context) mutable {
    const bool isRearranged = std::exchange(isChange, true);
    if (isRearranged && Question().Rearranged) Question().Rearranged();
    ShowCards(isGuided ? cards : UserFilterAndSort(cards, context), isRearranged ? Reader::Top : from);
  });
}

void CharacterListView::ShowCards(UserCharacters cards, Reader from) {
  _userCharacters = std::move(cards);
  for (const auto& card : _userCharacters) {  // it may have been locked, or leads a team by now
    if (!CanExchange(*card)) _marked.erase(card->ObjectCd);
  }
  _advised = Advised();
  if (_advised) std::ranges::stable_partition(_userCharacters, [this](const auto& card) { return card == _advised; });
  warning.Show(_userCharacters.empty());
  characterItemListView.Show(_userCharacters,
                             [this](MaskedCharacterIcon& icon, const UserCharacterPtr& card) { FillIcon(icon, card); },
                             {.From = from});
  if (_advised) characterItemListView.MoveTo(0);  // it stands first
  UpdateDisplayForExchangePoint();
}

// The tutorial points at the card that the asker advises, else at the strongest of the newest cards without a use.
UserCharacterPtr CharacterListView::Advised() const {
  UserCharacterPtr best;
  if (!Question().Marks || App::Get<UserManager>().GetUser().IsFinishedTutorial()) return best;
  const auto worth = [this](const UserCharacterPtr& card) {
    return std::tuple(card->ObjectCd == Question().Advised, card->RegisterDate, card->GetViewDeckTotalPower());
  };
  for (const auto& card : _userCharacters) {
    const CardMarks marks = MarksFor(*card);
    if (!marks.IsGrey && marks.Use == CardUse::None && (!best || worth(card) > worth(best))) best = card;
  }
  return best;
}

CardMarks CharacterListView::MarksFor(const UserCharacterModel& card) const {
  if (Question().Marks) return Question().Marks(card);
  if (_mode == ExchangePoint) return MarksForExchange(card, _marked.contains(card.ObjectCd));
  return MarksForList(card, _isFavoriteMode);
}

void CharacterListView::FillIcon(MaskedCharacterIcon& icon, const UserCharacterPtr& card) {
  icon.SetCharacter(card, MarksFor(*card));
  icon.Set("mark", card == _advised ? "201" : "0");
  icon.IsNew(card->RegisterDate > _seenUntil);
  icon.Neighbours = [this] { return _userCharacters; };
  icon.OnClick([this, card] { return Tap(card); });
}

Task<> CharacterListView::Tap(UserCharacterPtr card) {
  if (Question().Marks) co_return ChosenCharacter.Set(card->ObjectCd);
  if (_mode == ExchangePoint) co_return co_await MarkForExchange(card);
  if (_isFavoriteMode) co_return co_await ChangeFavorite(card);
  if (!co_await Busy(App::Get<CharacterManager>().LoadUserDataOnDemand())) co_return;
  Go(SceneNames::CharacterStrength({.Card = card->ObjectCd, .Among = _userCharacters}));
}

Task<> CharacterListView::ChangeFavorite(UserCharacterPtr card) {
  if (!co_await MakeFavorite(card)) co_return;
  _isFavoriteMode = false;
  SetMode(Normal);
  co_await Tell("お気に入り変更完了", "お気に入りキャラクターを変更しました。");
}

Task<> CharacterListView::MarkForExchange(UserCharacterPtr card) {
  const std::string reason(ReasonAgainstConversion(*card));
  if (!reason.empty()) co_return co_await Tell("ポイント変換確認", reason);
  Mark(*card, !_marked.contains(card->ObjectCd));
  UpdateDisplayForExchangePoint();
}

void CharacterListView::Mark(const UserCharacterModel& card, bool on) {
  if (on)
    _marked.insert(card.ObjectCd);
  else
    _marked.erase(card.ObjectCd);
}

void CharacterListView::MarkAll(const std::function<bool(const UserCharacterModel&)>& which, bool on) {
  for (const auto& card : _userCharacters) {
    if (CanExchange(*card) && which(*card)) Mark(*card, on);
  }
  UpdateDisplayForExchangePoint();
}

// A card that cannot grow any more needs its twins no longer.
void CharacterListView::MarkTwinsOfComplete(bool on) {
  const auto isComplete = [](const UserCharacterModel& card) {
    return card.Rarity() == CharacterEnums::Rarity::SRPlus && card.IsSkillLevelsMax();
  };
  std::set<int> complete;
  for (const auto& card : _userCharacters) {
    if (isComplete(*card)) complete.insert(card->CharacterCardMaster().CharacterAppearanceId);
  }
  MarkAll(
      [&](const UserCharacterModel& card) {
        return !isComplete(card) && complete.contains(card.CharacterCardMaster().CharacterAppearanceId);
      },
      on);
}

void CharacterListView::ResetExchange() {
  _marked.clear();
  for (PickButton* toggle : {&exchangeNToggle, &exchangeRToggle, &exchangeSkillMaxToggle}) toggle->On = false;
  UpdateDisplayForExchangePoint();
}

void CharacterListView::UpdateDisplayForExchangePoint() {
  if (_mode != ExchangePoint) return;
  int added = 0;
  for (const auto& card : Marked()) added += card->SellPrice();
  exchangePointLabel.Set(ToCurrencyString(Owned(ItemConst::ExchangePoint)));
  exchangeAddPointLabel.Set("+" + ToCurrencyString(added));
  characterItemListView.Refill();
}

UserCharacters CharacterListView::Marked() const {
  UserCharacters marked;
  std::ranges::copy_if(_userCharacters, std::back_inserter(marked),
                       [&](const auto& card) { return _marked.contains(card->ObjectCd); });
  return marked;
}

Task<> CharacterListView::Exchange() {
  const UserCharacters cards = Marked();
  if (cards.empty()) co_return co_await Tell("ポイント変換確認", "変換対象のカードが選ばれていません");
  if (!co_await ::Open<ExchangeCharacterConfirmPopup>(DefinePointConversion(cards))) co_return;
  std::vector<std::string> codes;
  for (const auto& card : cards) codes.push_back(card->ObjectCd);
  if (!co_await Busy(App::Get<CharacterManager>().RequestCharacterSell(codes))) co_return;
  ResetExchange();
  co_await Tell("ポイント変換完了", "カードをポイント変換しました。");
}

extern constexpr ScreenFacts CharacterListScreen{
    .Name = SceneNames::CharacterList, .Make = &MakeScreen<CharacterListView>, .Title = "育成", .Menus = KeepsMenus};
