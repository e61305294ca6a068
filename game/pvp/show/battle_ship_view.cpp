#include "game/pvp/show/battle_ship_view.h"

#include "game/core/display_texts.h"
#include "game/core/handover.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/player/show/information_popup.h"
#include "game/pvp/battle_ship_manager.h"
#include "game/pvp/pvp_manager.h"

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
  rewardsButton.OnClick([this] { return Open<LeagueRewardPopup>(RewardsOfBattleShip(_round)); });
  ruleButton.OnClick([] { return Open<InformationPopup>("バトルシップ", "battleShip"); });
  formationButton.OnClick([this] { ShowFormation(true); });
  formation.OnUpdateDeck.Listen(this, [this] { ShowFormation(false); });
  formation.Hide();
  co_await formation.Initialize();
  co_await ContestView::Initialize();
}

int BattleShipView::RoundNow() const {
  const BattleShipModel* event = GetOpenedBattleShip();
  return event ? event->BattleShipId : 0;
}

Task<std::optional<PvpTopResponse>> BattleShipView::RequestTop(int battleShipId, Caller by) {
  if (battleShipId < 1) co_return std::nullopt;
  co_return co_await App::Get<PvpManager>().RequestBattleShipTop(battleShipId, by);
}

std::shared_ptr<UserDeckModel> BattleShipView::Team() const {
  return App::Get<UserManager>().GetUser().GetBattleShipDeck();
}

void BattleShipView::ShowTerms() {
  auto left = TermsLeft(_round);
  const bool isInTerm = IsInTerm(_round);
  currentTerm.Set(isInTerm ? TermText(*left.front()) : "現在バトルターム外です");
  if (isInTerm) left.erase(left.begin());
  std::vector<std::string> later;
  for (const BattleShipMatchingModel* term : left) later.push_back(TermText(*term));
  terms.Show(!later.empty());
  terms.Set(Join(later, "\n"));
  noLaterTerm.Show(later.empty());
  noLaterTerm.Set(isInTerm ? "今回は、このタームまでです" : "今回のタームは終わりました\n" + NextTermText());
}

void BattleShipView::ShowStanding() {
  ShowTerms();
  const UserBattleShip own = GetUserBattleShip(_round);
  score.Set(ToCurrencyString(own.Score));
  record.Fill({.WinCount = own.WinCount,
               .LoseCount = own.LoseCount,
               .PerfectWinCount = own.PerfectWinCount,
               .MaxConsecutiveWinCount = own.MaxConsecutiveWinCount},
              _top.UserOverallRank < 1 ? "--" : std::to_string(_top.UserOverallRank), 1);
  int next = 0;
  for (const auto& reward : BattleShipAchievementRewardMap.OrFirst(_round)) {
    if (reward.BattlePoint > own.Score && (next == 0 || reward.BattlePoint < next)) next = reward.BattlePoint;
  }
  gauge.SetValue(next > 0 ? float(own.Score) / float(next) : 1);
  untilReward.Set(next > 0 ? Format("あと{0}pt", ToCurrencyString(next - own.Score)) : "すべて獲得");
  const auto team = Team();
  deckName.Set(team ? team->DeckName : "チーム未選択");
  ShowLeader("wait");
}

void BattleShipView::ShowFormation(bool on) {
  const auto team = Team();
  if (on) DeckIndex.Set(team ? team->DeckId - 1 : 0);
  formation.Show(on);
  top.Show(!on);
  if (!on) ShowRecord();
  UpdateHeader();
}

bool BattleShipView::BackScene() {
  if (ContestView::BackScene()) return true;
  if (!formation.IsShown()) return false;
  ShowFormation(false);
  return true;
}

Task<bool> BattleShipView::FindOpponent() { co_return co_await matching.OpenBattleShip(_round, _top.UserOverallRank); }

extern constexpr ScreenFacts BattleShipScreen{.Name = SceneNames::BattleShip,
                                              .Make = &MakeScreen<BattleShipView>,
                                              .Title = "バトルシップ",
                                              .Menus = KeepsBattleMenu,
                                              .Music = BGM_BATTLESHIP_TOP,
                                              .KeepsBackground = true};
