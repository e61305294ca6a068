#include "game/deck/show/deck_formation_view.h"

#include <limits>

#include "game/character/card_question.h"
#include "game/character/filter_sort_logic.h"
#include "game/core/constants.h"
#include "game/core/display_texts.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/deck/auto_formation.h"
#include "game/deck/show/deck_bulk_select_footer.h"
#include "game/deck/show/passive_effect_popup.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/gui/text_input_popup.h"
#include "game/master/queries.h"
#include "game/player/ng_words.h"
#include "game/player/outbox.h"
#include "game/player/user_manager.h"
#include "game/pvp/league_rules.h"

using enum CharacterEnums::Modes;
using MiscEnums::LeagueType;

namespace {

// `isOutGame`: what counts before a fight, as the choice of fighters shows it too.
Formation FormationOf(const Lineup& lineup, bool isOutGame) {
  return {.Characters = {lineup.Places.begin(), lineup.Places.end()}, .IsOutGame = isOutGame};
}

// The card that the tutorial lets into the team, and its place.
struct Joining {
  std::size_t Place = DeckMaxSlots;
  std::string Friend;
};

// The new card that adds most power to the team, in the place of a member behind the leader. None once the team has a
// new card. A supporter only replaces a supporter, so that enough fighters are left.
Joining BestJoining(const Lineup& lineup, const UserModel& user) {
  Joining best;
  if (user.IsFinishedTutorial()) return best;
  const UserCharacters& cards = *user.Characters;
  const auto first = std::ranges::min_element(cards, {}, &UserCharacterModel::RegisterDate);
  const auto isNew = [&](Lineup::Card card) { return card && card->RegisterDate > (*first)->RegisterDate; };
  if (std::ranges::any_of(lineup.Places, isNew, &Lineup::Place::Member)) return best;
  const auto supports = [](Lineup::Card card) { return card && card->Style() == CharacterEnums::Style::Support; };
  int most = std::numeric_limits<int>::min();
  for (const UserCharacterPtr& card : cards) {
    for (std::size_t i = 1; isNew(card.get()) && i < lineup.Places.size(); ++i) {
      const Lineup::Place& place = lineup.Places[i];
      const Lineup::Card member = place.Member;
      if (!CanJoin(lineup, card.get(), member) || (supports(card.get()) && !supports(member))) continue;
      const int gain =
          Lineup::Place{card.get(), place.Links}.GetDeckTotalPower() - (member ? place.GetDeckTotalPower() : 0);
      if (gain > most) most = gain, best = {i, card->ObjectCd};
    }
  }
  return best;
}

void AddRemoveButton(Node& below) {
  auto& button = below.Add<OrbelButton>("removeButton");
  button.SetText("外す");
  button.Set("align", "center");
  button.OnClick([] { ChosenCharacter.Set(""); });
}

}  // namespace

Task<> DeckFormationView::Initialize() {
  deckNameButton.OnClick([this] { return Rename(); });
  aleagueButton.OnClick([this] { return ChangeLeague(LeagueType::ALeague); });
  sleagueButton.OnClick([this] { return ChangeLeague(LeagueType::SLeague); });
  tagButton.OnClick(
      [this] { return Open<PassiveEffectPopup>(ComputePassiveEffects(FormationOf(Decks().LineupOf(Deck()), false))); });
  resetButton.OnClick([this] { return Reset(); });
  bulkChangeButton.OnClick([this] { return ChangeAll(); });
  autoFormationButton.OnClick([this] { return AutoFormation(); });
  MakePages();
  co_return;
}

void DeckFormationView::ShowPage(DeckView& page, int deckId) {
  const UserDeckPtr deck = Decks().GetDeck(deckId);
  if (!deck) return;
  const Lineup lineup = Decks().LineupOf(*deck);
  const auto effects = ComputePassiveEffects(FormationOf(lineup, true));
  const std::size_t toJoin = BestJoining(lineup, User()).Place;
  for (std::size_t i = 0; i < page.characters.size(); ++i) {
    FormationCharacterView& member = page.characters[i];
    member.SetMember(i, lineup.Places[i], UnlockedLinks());
    member.SetEffects(effects);
    member.SwitchDisplay(ShowsLinks());
    member.selectButton.OnClick([this, i] { return Choose(DeckSet, i, -1); });
    member.selectButton.Set("mark", i == toJoin ? "200" : "0");
    for (std::size_t link = 0; link < member.links.size(); ++link) {
      const auto choose = [this, i, link] { return Choose(LinkCharacter, i, int(link)); };
      member.links[link].setButton.OnClick(choose);
      member.links[link].icon.OnClick(choose);
    }
  }
}

int DeckFormationView::DeckId() const { return Deck().DeckId; }

void DeckFormationView::ShowTeam() {
  const UserDeckModel& deck = Deck();
  deckNameLabel.Set("- " + deck.DeckName + " -");
  dots.ShowPage(_page, int(pages.Count()));
  const auto showLeague = [](BarButton& button, LeagueType league, bool isChosen) {
    button.Style(isChosen && IsReleased(league) ? "league chosen" : "league");
    button.SetIcon(!IsReleased(league) ? "icon/lock" : league == LeagueType::ALeague ? "grade/A" : "grade/S");
  };
  showLeague(aleagueButton, LeagueType::ALeague, deck.ForLeagueA);
  showLeague(sleagueButton, LeagueType::SLeague, deck.ForLeagueS);
  const Lineup lineup = Decks().LineupOf(deck);
  int power = 0;
  for (const UpdatedCharacterStatusContext& status : ComputePassiveEffects(FormationOf(lineup, true)))
    power += status.After.TotalPower;
  totalPower.Set(ToCurrencyString(power));
  const auto inFight = ComputePassiveEffects(FormationOf(lineup, false));  // the list shows these, too
  tagCount.SetCount(int(DescribePassiveEffects(inFight).size()));
}

Task<> DeckFormationView::Rename() {
  const int id = DeckId();
  TextQuestion question{.Title = "チーム名を変更",
                        .Detail = "チーム名を入力してください",
                        .Initial = Deck().DeckName,
                        .Placeholder = "チーム名",
                        .Min = DeckNameLength.Min,
                        .Max = DeckNameLength.Max};
  while (const auto name = co_await Open<TextInputPopup>(question)) {
    if (!IsNgWord(*name)) co_return Decks().ChangeName(id, *name);
    co_await Tell("チーム名を変更", "使用できない言葉が含まれています。");
    question.Initial = *name;
  }
}

Task<> DeckFormationView::Reset() {
  const int id = DeckId();
  if (!co_await Ask("リセット確認", "チーム編成をリセットします\nよろしいですか？")) co_return;
  Lineup onlyLeader;
  onlyLeader.Places[0].Member = Decks().LineupOf(Deck()).Places[0].Member;
  Decks().ChangeLineup(id, onlyLeader);
}

Task<> DeckFormationView::AutoFormation() {
  const int id = DeckId();
  if (!co_await Ask("自動編成", "チームの自動編成を行いますか？", "確認")) co_return;
  const Lineup best = ProcessAutoFormation(PlayersCards(), UnlockedLinks());
  if (best.Count() == 0) co_return co_await Tell("自動編成", "リーダーになれるカードがありません。");
  Decks().ChangeLineup(id, best);
}

Task<> DeckFormationView::ChangeLeague(LeagueType league) {
  if (!IsReleased(league)) co_return co_await Tell("リーグ未解放", GetLeagueOpenConditionText(league));
  if (league == LeagueType::ALeague ? Deck().ForLeagueA : Deck().ForLeagueS) co_return;
  Decks().SetLeagueType(DeckId(), league);
}

// The list stays open until a card fits.
Task<> DeckFormationView::Choose(CharacterEnums::Modes mode, std::size_t place, int link) {
  const int id = DeckId();
  const Lineup before = Decks().LineupOf(Deck());
  const Joining joining = BestJoining(before, User());
  const bool isGuided = !User().IsFinishedTutorial();  // then only the advised card may join
  if (isGuided && (link >= 0 || place != joining.Place)) co_return;
  const int number = link < 0 ? 0 : LinkNumber(place, std::size_t(link));
  if (number > UnlockedLinks() && !before.Places[place].Links[std::size_t(link)])
    co_return co_await Tell("リンク", Format("プレイヤーLv.{0}で解放", GetUnlockedDeckLinkLevel(number)));
  const Plan plan = [place, link](const Lineup& now, Lineup::Card card) {
    return link < 0 ? PlanMember(now, place, card) : PlanLink(now, place, std::size_t(link), card);
  };
  const bool canRemove =
      link < 0 ? place > 0 && before.Places[place].Member : before.Places[place].Links[std::size_t(link)] != nullptr;
  const CardQuestion question{mode,
                              [id, plan, place, link](const UserCharacterModel& card) {
                                const UserDeckPtr deck = Decks().GetDeck(id);
                                const Lineup team = Decks().LineupOf(id);
                                const CardUse use = deck ? UseIn(*deck, card.ObjectCd) : CardUse::None;
                                const bool fits = plan(team, &card).Kind != LineupChange::Refused;
                                const Lineup::Card base = link < 0 ? nullptr : team.Places[place].Member;
                                return base ? MarksForLink(card, use, *base, fits) : MarksForDeck(card, use, fits);
                              },
                              canRemove ? AddRemoveButton : std::function<void(Node&)>(), joining.Friend};
  while (const auto code = co_await ChooseCard(question)) {
    const auto card = User().GetCharacter(*code);
    if (!card && !code->empty()) continue;  // it has gone meanwhile
    if (isGuided && *code != joining.Friend) continue;
    const UserDeckPtr deck = Decks().GetDeck(id);
    if (!deck) co_return ::Back();
    const LineupChange change = plan(Decks().LineupOf(*deck), card.get());
    if (change.Kind == LineupChange::Refused) {
      co_await Tell(change.Title, change.Text);
      continue;
    }
    if (change.Kind == LineupChange::AsksFirst && !co_await Ask(change.Title, change.Text)) continue;
    Decks().ChangeLineup(id, change.After);
    co_return ::Back();
  }
}

// All five anew: taps in the list and on the footer take cards in and out.
Task<> DeckFormationView::ChangeAll() {
  const int id = DeckId();
  const auto choice = std::make_shared<BulkChoice>(Decks().LineupOf(Deck()));
  const CardQuestion question{
      DeckBulkSelect,
      [choice](const UserCharacterModel& card) {
        Lineup team = choice->Team();
        CardMarks marks = MarksForDeck(card, CardUse::None, PlanToggle(team, &card).Kind != LineupChange::Refused);
        const Lineup::Place* place = team.PlaceOf(&card);
        marks.Number = place ? int(place - team.Places.data()) + 1 : 0;
        return marks;
      },
      [this, id, choice](Node& below) {
        auto& footer = below.Add<DeckBulkSelectFooter>();
        footer.confirmationButton.OnClick([this, id, choice] { return Confirm(id, choice->Team()); });
        footer.Choice = choice;
      }};
  while (const auto code = co_await ChooseCard(question)) {
    const auto card = User().GetCharacter(*code);
    const LineupChange change = card ? PlanToggle(choice->Team(), card.get()) : LineupChange();
    if (change.Kind == LineupChange::Refused) {
      if (!change.Text.empty()) co_await Tell(change.Title, change.Text);
      continue;
    }
    *choice = BulkChoice(change.After);
  }
}

Task<> DeckFormationView::Confirm(int deckId, Lineup chosen) {
  if (!chosen.Places[0].Member)
    co_return co_await Tell("編成確認", "リーダーが設定されていません\nリーダー選んでください");
  Decks().ChangeLineup(deckId, chosen);
  ::Back();
}

bool DeckFormationView::BackScene() {
  KeepPage();
  return false;
}

// Only after a change: while the server cannot take the teams, the player can still look at them and go on.
void DeckFormationView::Hidden() {
  auto& outbox = App::Get<Outbox>();
  if (outbox.HasFormedTeam()) outbox.Run(Busy(outbox.SendTeams()));
}

extern constexpr ScreenFacts DeckFormationScreen{.Name = SceneNames::DeckFormation,
                                                 .Make = &MakeScreen<DeckFormationView>,
                                                 .Title = "編成",
                                                 .Menus = KeepsMenus,
                                                 .Explains = TutorialEnums::FunctionType::DeckFormation};
