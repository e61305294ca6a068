#include "game/pvp/show/battle_ship_view.h"

#include <algorithm>

#include "game/assets/sound_manager.h"
#include "game/core/constants.h"
#include "game/core/display_texts.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/net/call.h"
#include "game/player/show/information_popup.h"
#include "game/pvp/battle_ship_manager.h"
#include "game/pvp/pvp_manager.h"
#include "game/pvp/pvp_result.h"
#include "game/pvp/show/match_entry.h"

using MiscEnums::LeagueType;

namespace {
std::string TermText(const BattleShipMatchingModel& term) {
  return ConvertToDayAndTime(term.ReleaseAt) + " 〜 " + ConvertToDayAndTime(term.CloseAt);
}
}  // namespace

// ---- the team

Task<> BattleShipFormationView::Initialize() {
  updateButton.OnClick([this] { return Update(); });
  formationButton.OnClick([this] {
    KeepPage();
    Go(SceneNames::DeckFormation);
  });
  MakePages();
  co_return;
}

void BattleShipFormationView::ShowPage(DeckView& page, int deckId) {
  const UserDeckPtr deck = Decks().GetDeck(deckId);
  if (!deck) return;
  const Lineup lineup = Decks().LineupOf(*deck);
  for (std::size_t i = 0; i < page.characters.size(); ++i) {
    page.characters[i].SetMember(i, lineup.Places[i], UnlockedLinks());
    page.characters[i].SwitchDisplay(ShowsLinks());
    page.characters[i].selectButton.SetText("");
    for (FormationLinkView& link : page.characters[i].links) link.setButton.Hide();
  }
}

void BattleShipFormationView::ShowTeam() {
  deckNameLabel.Set("- " + Deck().DeckName + " -");
  dots.ShowPage(_page, int(pages.Count()));
}

Task<> BattleShipFormationView::Update() {
  if (co_await Busy(App::Get<PvpManager>().RequestSetBattleShipDeck(Deck().DeckId))) OnUpdateDeck.Raise();
}

// ---- the screen

Task<> BattleShipView::Initialize() {
  rewardsButton.OnClick([this] { return Open<LeagueRewardPopup>(RewardsOfBattleShip(_battleShipId)); });
  ruleButton.OnClick([] { return Open<InformationPopup>("バトルシップ", "battleShip"); });
  formationButton.OnClick([this] { ShowFormation(true); });
  matchingButton.OnClick([this] { return Match(); });
  formation.OnUpdateDeck.Listen(this, [this] { ShowFormation(false); });
  formation.Hide();
  co_await formation.Initialize();
  co_await Load();
}

// A match that was left counts first. Where a race is over, it stays to be seen.
Task<> BattleShipView::Load() {
  if (const BattleShipModel* event = GetOpenedBattleShip()) _battleShipId = event->BattleShipId;
  if (const auto ended = co_await App::Get<PvpManager>().RequestResumeEndBattle()) _hasWonLeft = ended->IsWin;
  Take(_battleShipId > 0 ? co_await App::Get<PvpManager>().RequestBattleShipTop(_battleShipId) : std::nullopt);
}

void BattleShipView::Take(const std::optional<PvpTopResponse>& top) {
  if (top) _top = *top;
  rankings.SetRankings(_top, LeagueType::None);
  ShowRecord();
}

void BattleShipView::FirstShown() {
  BattleMenu.Set(1);
  Run(TellLeft());
}

// Who comes back from a match or another screen finds everything as it is now.
void BattleShipView::Shown() {
  BattleMenu.Set(1);
  Run(Refresh());
}

Task<> BattleShipView::Refresh() {
  co_await Busy(Load());
  co_await TellLeft();
}

Task<> BattleShipView::TellLeft() {
  if (const auto hasWon = std::exchange(_hasWonLeft, {})) co_await TellLeftMatch(*hasWon);
}

void BattleShipView::ShowTerms() {
  const auto& timer = App::Get<ServerTimer>();
  std::vector<const BattleShipMatchingModel*> left;
  for (const BattleShipMatchingModel& term : BattleShipMatchingMap.Find(_battleShipId)) {
    if (timer.IsValidityDateTime("", term.CloseAt)) left.push_back(&term);
  }
  std::ranges::sort(left, {}, &BattleShipMatchingModel::ReleaseAt);
  const bool isInTerm = !left.empty() && timer.IsValidityDateTime(left.front()->ReleaseAt, "");
  currentTerm.Set(isInTerm ? TermText(*left.front()) : "現在バトルターム外です");
  if (isInTerm) left.erase(left.begin());
  std::vector<std::string> later;
  for (const BattleShipMatchingModel* term : left) later.push_back(TermText(*term));
  terms.Show(!later.empty());
  terms.Set(Join(later, "\n"));
  noLaterTerm.Show(left.empty());
}

// The next event has begun.
Task<> BattleShipView::LookAgain() {
  const BattleShipModel* event = GetOpenedBattleShip();
  const auto top = co_await App::Get<PvpManager>().RequestBattleShipTop(event->BattleShipId, Caller::Game);
  if (!top) co_return;
  _battleShipId = event->BattleShipId;
  Take(top);
}

void BattleShipView::ShowRecord() {
  const BattleShipModel* event = GetOpenedBattleShip();
  const bool hasNext = event && event->BattleShipId != _battleShipId;  // what the last one has brought stays until then
  if (hasNext && top.IsShown()) {
    if (!_looking.Running()) _looking = LookAgain();
    return;
  }
  ShowTerms();
  const UserBattleShip own = GetUserBattleShip(_battleShipId);
  score.Set(ToCurrencyString(own.Score));
  record.Fill({.WinCount = own.WinCount,
               .LoseCount = own.LoseCount,
               .PerfectWinCount = own.PerfectWinCount,
               .MaxConsecutiveWinCount = own.MaxConsecutiveWinCount},
              _top.UserOverallRank < 1 ? "--" : std::to_string(_top.UserOverallRank), 1);
  int next = 0;
  for (const auto& reward : BattleShipAchievementRewardMap.OrFirst(_battleShipId)) {
    if (reward.BattlePoint > own.Score && (next == 0 || reward.BattlePoint < next)) next = reward.BattlePoint;
  }
  gauge.SetValue(next > 0 ? float(own.Score) / float(next) : 1);
  untilReward.Set(next > 0 ? Format("あと{0}pt", ToCurrencyString(next - own.Score)) : "すべて獲得");
  const auto deck = App::Get<UserManager>().GetUser().GetBattleShipDeck();
  const auto first = deck && !deck->Slots.empty() ? deck->Slots.front().UserCharacter : nullptr;
  deckName.Set(deck ? deck->DeckName : "チーム未選択");
  leader.Show(first != nullptr);
  if (first) leader.Load(first->CharacterCardMaster->CharacterAppearanceId);
  if (first) leader.Play("wait");
}

void BattleShipView::ShowFormation(bool on) {
  const auto deck = App::Get<UserManager>().GetUser().GetBattleShipDeck();
  if (on) DeckIndex.Set(deck ? deck->DeckId - 1 : 0);
  formation.Show(on);
  top.Show(!on);
  if (!on) ShowRecord();
  UpdateHeader();
}

bool BattleShipView::BackScene() {
  if (matching.IsShown()) return matching.Leave(), true;
  if (!formation.IsShown()) return false;
  ShowFormation(false);
  return true;
}

Task<> BattleShipView::Match() {
  if (!co_await IsOpenForMatches(LeagueType::None, _battleShipId)) co_return;
  const auto deck = App::Get<UserManager>().GetUser().GetBattleShipDeck();
  if (!co_await MayEnterMatch(deck, LeagueType::None)) co_return;
  top.Hide();
  const bool hasBegun = co_await matching.OpenBattleShip(_battleShipId, _top.UserOverallRank);
  top.Show();
  if (hasBegun) co_return;
  App::Get<SoundManager>().PlayBgm(std::string(BGM_BATTLESHIP_TOP));
  co_await Busy(Load());
  _hasWonLeft.reset();  // who has left the choice was asked, and knows
}

extern constexpr ScreenFacts BattleShipScreen{.Name = SceneNames::BattleShip,
                                              .Make = &MakeScreen<BattleShipView>,
                                              .Title = "バトルシップ",
                                              .Menus = KeepsBattleMenu,
                                              .Music = BGM_BATTLESHIP_TOP,
                                              .KeepsBackground = true};
