#include "game/deck/show/formation_view.h"

#include "game/battle/battle_screen.h"
#include "game/battle/data/battle_manager.h"
#include "game/core/collections.h"
#include "game/core/constants.h"
#include "game/core/display_texts.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/deck/quest_formation.h"
#include "game/deck/show/carry_item_popup.h"
#include "game/deck/show/passive_effect_popup.h"
#include "game/deck/show/quest_friend_selection_popup.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/master/queries.h"
#include "game/master/quest_rows.h"
#include "game/player/credit_controller.h"
#include "game/player/item_manager.h"
#include "game/player/show/credit_confirm_popups.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_looks.h"
#include "game/quest/quest_rules.h"
#include "game/quest/show/episode_detail_popup.h"
#include "game/quest/show/quest_ways.h"
#include "game/quest/show/ranking_popups.h"
#include "game/rewards/campaigns.h"
#include "game/social/friend_manager.h"

namespace {

// Some items only help where limits are broken, each at its own difficulty.
ItemManager::Items OfferedItems(const std::optional<LimitBreakContext>& limitBreak) {
  ItemManager::Items items = App::Get<ItemManager>().GetQuestItems();
  std::erase_if(items, [&](const auto& item) {
    constexpr int first = int(QuestEnums::BattleItemType::LimitBreakClearCountAddedAtDifficulty1);
    const int type = int(item->ItemMaster().BattleItemType);
    return type >= first && (!limitBreak || type - first + 1 != limitBreak->Difficulty);
  });
  return items;
}

}  // namespace

void CompanionView::Fill(const QuestFriendModel& player, int inTurn,
                         const std::vector<UpdatedCharacterStatusContext>& effects, bool showsLinks) {
  userName.Set(player.UserName);
  icon.SetCharacter(player.FavoriteCharacter);
  turn.Set(std::to_string(inTurn));
  if (showsLinks) return ShowValues({}, {}, "+");  // it has none in this team
  const auto own =
      std::ranges::find(effects, player.FavoriteCharacter.get(), &UpdatedCharacterStatusContext::Character);
  if (own != effects.end()) ShowValues(own->Before, own->After);
}

Task<> FormationView::Initialize() {
  _for = Given(SceneNames::QuestFormation);
  _selection = FormationSelection(_for.EpisodeId);
  _isStory = IsStoryOnly(QuestEpisodeMap.OrFirst(_for.EpisodeId));
  App::Get<CreditController>().Changed.Listen(this, [this] { ShowCredit(); });
  ShowCredit();

  const bool takesCompanion =
      QuestDetailMap.OrFirst(QuestEpisodeMap.OrFirst(_for.EpisodeId).QuestDetailId).IsFriendSupport > 0;
  companionButton.Show(!_isStory && takesCompanion);
  companionWarning.Show(!_isStory && !takesCompanion);
  companionButton.OnClick([this] { return TapCompanion(); });
  companionPlace.OnClick([this] { return TapCompanion(); });
  companion.icon.OnClick([this] { return TapCompanion(); });
  itemButton.OnClick([this] { return ChooseItems(); });
  for (std::size_t i = 0; i < itemPlaces.size(); ++i) itemPlaces[i].OnClick([this] { return ChooseItems(); });
  for (std::size_t i = 0; i < items.size(); ++i) items[i].OnClick([this] { return ChooseItems(); });
  conditionButton.OnClick([this] { return Open<EpisodeDetailPopup>(_for.EpisodeId); });
  const bool isChallenge = SeriesOf(_for.EpisodeId).QuestCategory == QuestEnums::Category::Event_Challenge;
  rewardButton.Show(isChallenge);
  rewardButton.OnClick([] { return ShowReachRewards(); });
  creditParent.Show(!isChallenge);
  passiveButton.OnClick(
      [this] { return Open<PassiveEffectPopup>(ComputePassiveEffects(Chosen(Decks().LineupOf(Deck()), false))); });
  deckButton.OnClick([this] { ChangeTeam(); });
  if (_isStory) sortieButton.SetText("読む");
  sortieButton.OnClick([this] { return Sortie(); });
  MakePages();
  co_return;
}

void FormationView::ShowRecord() {
  std::erase_if(_items, [](const auto& item) { return Owned(item->ItemId) <= 0; });
  TeamPagesView::ShowRecord();
}

// A card may be gone after another screen, so only codes are kept. Without a choice by hand nothing is kept, since the
// team may have changed.
void FormationView::Hidden() {
  _left = {};
  if (_isByHand) {
    _left = {_page, {}, _companion};
    for (FormationSelection::Card card : _selection.Chosen()) _left.Cards.push_back(card->ObjectCd);
  }
  ClearChoice();
}

// Chooses the same cards again, in their order, as far as the team still has them. False when one is missing, or no
// choice was kept.
bool FormationView::ChooseAgain() {
  const auto left = std::exchange(_left, {});
  if (left.Team != _page) return false;
  _companion = left.Companion;
  Lineup team = Decks().LineupOf(Deck());
  const FormationSelection::Card companion = _companion ? _companion->FavoriteCharacter.get() : nullptr;
  for (const std::string& code : left.Cards) {
    const bool isCompanion = companion && companion->ObjectCd == code;
    const FormationSelection::Card card = isCompanion ? companion : User().GetCharacter(code).get();
    if (card && (isCompanion || team.PlaceOf(card)) && !_selection.WhyNot(card, isCompanion)) _selection.Add(card);
  }
  if (companion && _selection.TurnOf(companion) == 0) _companion.reset();
  return _selection.Chosen().size() == left.Cards.size();
}

// The choice belongs to one team. For another team the first cards that the quest admits are chosen, if there are
// enough.
void FormationView::Arrived() {
  ClearChoice();
  _isByHand = _left.Team == _page;
  if (!ChooseAgain() && !_isStory) {
    for (const Lineup::Place& place : Decks().LineupOf(Deck()).Places) {
      if (place.Member && !_selection.IsReady() && !_selection.WhyNot(place.Member)) _selection.Add(place.Member);
    }
    if (!_selection.IsReady()) ClearChoice();
  }
  ShowChoice();
}

void FormationView::ClearChoice() {
  _selection.Clear();
  _companion.reset();
}

Formation FormationView::Chosen(const Lineup& team, bool isOutGame) const {
  Formation formation{.QuestEpisodeId = _for.EpisodeId, .IsOutGame = isOutGame};
  for (FormationSelection::Card card : _selection.Chosen()) formation.Characters.push_back(team.At(card));
  for (const auto& item : _items) formation.Items.push_back(item.get());
  return formation;
}

void FormationView::ShowPage(DeckView& page, int deckId) {
  const UserDeckPtr deck = Decks().GetDeck(deckId);
  if (!deck) return;
  const Lineup lineup = Decks().LineupOf(*deck);
  const auto effects = ComputePassiveEffects(Chosen(lineup, true));
  for (std::size_t i = 0; i < page.characters.size(); ++i) {
    FormationCharacterView& member = page.characters[i];
    const Lineup::Card card = lineup.Places[i].Member;
    member.SetMember(i, lineup.Places[i], UnlockedLinks());
    member.SwitchDisplay(ShowsLinks());
    for (FormationLinkView& link : member.links) link.setButton.Hide();
    if (!card) {
      if (_isStory)
        member.selectButton.SetText("");
      else
        member.selectButton.OnClick([this] { ChangeTeam(); });
      continue;
    }
    member.SetTurn(_selection.TurnOf(card));
    member.SetDropBonus(DropBonusOf(card->CharacterCardMaster(), SeriesOf(_for.EpisodeId)));
    member.SetMask(_isStory || _selection.IsMasked(card) ? "選択対象外です" : "");
    if (_isStory) continue;
    member.OnChoose([this, code = card->ObjectCd] { return Tap(code); });
    member.SetEffects(effects);
  }
}

void FormationView::ChangeTeam() {
  KeepPage();
  Go(SceneNames::DeckFormation);
}

void FormationView::ShowChoice() {
  ShowTeam();
  pages.Refill();
}

void FormationView::ShowTeam() {
  deckNameLabel.Set("- " + Deck().DeckName + " -");
  adviceUpper.Set(Markup(_isStory ? "バトルのないエピソードです。" : _selection.Advice()));
  const std::string wanted = _isStory ? "" : _selection.LimitAdvice();
  adviceBelow.Show(!wanted.empty());
  adviceBelow.Set(Markup(wanted));
  const bool isReady = _isStory || _selection.IsReady();
  sortieButton.Style(isReady ? "primary" : "secondary");
  sortieButton.Set("mark", isReady ? "330" : "0");  // the tutorial asks for nothing that would be refused
  const bool hasItems = !_isStory && !OfferedItems(_for.LimitBreak).empty();
  noItems.Show(!_isStory && !hasItems);
  itemButton.Show(hasItems);
  for (std::size_t i = 0; i < items.size(); ++i) {
    items[i].Show(i < _items.size());
    if (i < _items.size()) items[i].Fill({ContentType::Item, _items[i]->ItemId, 1});
  }
  ShowCompanion();
}

void FormationView::ShowCredit() { credit.Set(CreditLabel(QuestEpisodeMap.OrFirst(_for.EpisodeId).CreditCount)); }

void FormationView::ShowCompanion() {
  companion.Show(_companion.has_value());
  companionButton.SetText(_companion ? "" : "仲間を選択する");
  if (!_companion) return;
  companion.Fill(*_companion, _selection.TurnOf(_companion->FavoriteCharacter.get()),
                 ComputePassiveEffects(Chosen(Decks().LineupOf(Deck()), true)), ShowsLinks());
}

// Once chosen, a tap sends the companion home. The player's own card of the same character steps back; or the
// last one, when all places are taken.
Task<> FormationView::TapCompanion() {
  if (_companion) {
    _selection.Remove(_companion->FavoriteCharacter.get());
    _companion.reset();
    _isByHand = true;
    co_return ShowChoice();
  }
  auto friends = co_await Busy(App::Get<FriendManager>().GetQuestFriendList());
  const auto chosen = co_await Open<QuestFriendSelectionPopup>(
      std::move(friends),
      [rules = FormationSelection(_for.EpisodeId)](const UserCharacterModel& card) { return rules.IsMasked(&card); });
  if (!chosen) co_return;
  const auto& card = chosen->FavoriteCharacter;
  const FormationSelection before = _selection;
  const auto& own = before.Chosen();
  const auto twin = std::ranges::find_if(own, [&](const auto* one) { return IsSameCharacter(one, card.get()); });
  if (twin != own.end())
    _selection.Remove(*twin);
  else if (int(own.size()) == before.Required())
    _selection.Remove(own.back());
  if (const auto refusal = _selection.WhyNot(card.get(), true)) {
    _selection = before;
    co_return co_await Tell(refusal->Title, refusal->Text);
  }
  _companion = *chosen;
  _selection.Add(card.get());
  _isByHand = true;
  ShowChoice();
}

Task<> FormationView::Tap(std::string characterCd) {
  const auto card = User().GetCharacter(characterCd);
  if (!card) co_return;
  if (_selection.TurnOf(card.get()) > 0) {
    _selection.Remove(card.get());
  } else if (const auto refusal = _selection.WhyNot(card.get())) {
    co_return co_await Tell(refusal->Title, refusal->Text);
  } else {
    _selection.Add(card.get());
  }
  _isByHand = true;
  ShowChoice();
}

Task<> FormationView::ChooseItems() {
  if (!User().IsFinishedTutorial()) co_return;
  const auto chosen = co_await Open<CarryItemPopup>(OfferedItems(_for.LimitBreak), _items);
  if (chosen) _items = *chosen;
  ShowChoice();
}

Task<> FormationView::Sortie() {
  const Lineup lineup = Decks().LineupOf(Deck());
  if (_isStory) {  // there is no fight, but the server wants one card
    ClearChoice();
    if (lineup.Places[0].Member) _selection.Add(lineup.Places[0].Member);
  } else if (!_selection.IsReady()) {
    co_await Open<EpisodeWarningPopup>(_for.EpisodeId);
    co_return;
  }
  if (!co_await AgreeToBattle(_for.EpisodeId, _for.Type)) co_return;
  BattleStartModel start{.EpisodeId = _for.EpisodeId, .DeckId = Deck().DeckId};
  for (FormationSelection::Card card : _selection.Chosen()) {
    if (_companion && card == _companion->FavoriteCharacter.get()) {
      start.LentCharacter = _companion->FavoriteCharacter;
      start.Lender = {_companion->UserCd,
                      _companion->IsFriend ? QuestEnums::PlayerStatus::Friend : QuestEnums::PlayerStatus::Guest};
      start.Characters.push_back(start.LentCharacter);
    } else if (auto held = User().GetCharacter(card->ObjectCd))
      start.Characters.push_back(std::move(held));
  }
  start.UsedItems = _items;
  start.LimitBreak = _for.LimitBreak;
  if (const auto quest = co_await Busy(App::Get<BattleManager>().StartBattle(std::move(start))))
    Go(SceneNames::InGame({.Quest = quest}));
}

bool FormationView::BackScene() {
  KeepPage();
  return false;
}

extern constexpr ScreenFacts QuestFormationScreen{.Name = SceneNames::QuestFormation,
                                                  .Make = &MakeScreen<FormationView>,
                                                  .Title = "編成",
                                                  .Menus = KeepsQuestMenu,
                                                  .Music = BGM_QUEST_EPISODE};
