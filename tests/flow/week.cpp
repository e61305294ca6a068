#include "tests/flow/week.h"

#include <algorithm>

#include "game/battle/build/battle_builder.h"
#include "game/battle/data/battle_manager.h"
#include "game/character/character_manager.h"
#include "game/character/limit_break_rules.h"
#include "game/character/training_manager.h"
#include "game/collection/exchange_manager.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/deck/auto_formation.h"
#include "game/deck/deck_manager.h"
#include "game/deck/formation_selection.h"
#include "game/gacha/gacha_manager.h"
#include "game/gui/popup_manager.h"
#include "game/guild/guild_manager.h"
#include "game/master/queries.h"
#include "game/master/rarity.h"
#include "game/player/credit_controller.h"
#include "game/player/notice_manager.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/rewards/mission_manager.h"
#include "game/rewards/present_manager.h"
#include "game/shop/shop_manager.h"
#include "game/shop/shop_rules.h"
#include "game/social/friend_manager.h"
#include "tests/fight/play.h"

namespace {

constexpr int BetweenFights = 60;  // seconds: choosing, loading, looking at what was won
constexpr int GoldKept = 5000, GoldSaved = 50000;
constexpr int AdShop = 1;

struct Hands : Manager {
  template <class T>
  Task<> Carry(Task<T> task, std::optional<T>* into) {
    *into = co_await std::move(task);
  }
};

UserModel& Me() { return App::Get<UserManager>().GetUser(); }
const QuestRecords& Records() { return App::Get<QuestManager>().Records(); }
int LevelOf(const QuestEpModel& episode) {
  int level = 1;
  for (const QuestBattleModel& wave : QuestBattleMap.OrFirst(episode.QuestBattleId))
    level = std::max(level, EnemyMap.OrFirst(wave.EnemyId).EnemyLevel);
  return level;
}

}  // namespace

Week::Week(Habits habits, std::filesystem::path data, std::filesystem::path world, DateTime start)
    : _habits(habits), _data(std::move(data)), _world(std::move(world)), _now(start) {}
Week::~Week() = default;

template <class T>
T Week::Get(Task<T> task) {
  std::optional<T> result;
  auto& hands = App::Get<Hands>();
  hands.Run(hands.Carry(std::move(task), &result));
  const auto& popups = App::Get<PopupManager>();
  const auto isOver = [&] { return result.has_value() || popups.IsPopupOpened(); };
  for (int told = 0; !result; ++told) {
    if (told > 3 || !_there->Game.StepUntil(isOver, 30))
      throw PlayerError("after " + _there->Server->Asked.back() + " nothing goes on");
    if (result) break;
    _there->By.Sleep(0.5f);
    _told.push_back(_there->By.Sees("MessagePopup") ? _there->By.Read("MessagePopup.message") : popups.Top()->Name());
    _there->By.Enter().Sleep(0.5f);
  }
  Look();
  return std::move(*result);
}

void Week::Pass(int seconds) {
  _played += seconds;
  _now += std::chrono::seconds(seconds);
  const std::string date = FormatDate(_now, ServerDateFormat);
  _there->Server->SetDate(date);
  App::Get<ServerTimer>().SetServerTime(date);
}

void Week::Look() {
  const auto& info = *Me().Info;
  _today.GemsEarned += int(std::max<std::int64_t>(0, info.TotalGem() - _gems));
  _today.GoldEarned += int(std::max<std::int64_t>(0, info.Gold() - _gold));
  _gems = info.TotalGem(), _gold = info.Gold();
}

void Week::BeGlad() {
  _today.Wait = std::max(_today.Wait, (_played - _glad) / 60);
  _glad = _played;
}

DayOfPlay Week::NextDay() {
  _today = {};
  ComeIn();
  Play();
  Leave();
  return _today;
}

// Past the title, and through all that opens by itself.
void Week::ComeIn() {
  _there = std::make_unique<Client>(_data, _world, "none");
  _scope = std::make_unique<App::Scope>(_there->Game);
  _there->Server->Seed(_habits.Luck * 1000 + unsigned(_day));
  _there->Server->SetDate(FormatDate(_now, ServerDateFormat));
  Player& by = _there->Begin();
  for (float calm = 0; calm < 1.5f; calm += 0.3f) {
    by.Sleep(0.3f);
    if (by.Sees("TextInputPopup")) _there->EnterName();
    const PopupWindowBase* top = App::Get<PopupManager>().Top();
    if (!by.Sees("userName") || top) calm = 0;
    if (!top) continue;
    ++_today.Taps;
    for (const char* button : {"LoginBonusReceiveEffectPopup.backgroundButton", "DailyAppealPopup.nextStepButton"})
      if (by.Sees(button)) by.Tap(button);
  }
  const auto& notices = App::Get<NoticeManager>();
  _today.Waiting = notices.Presents.Get() + notices.Missions.Get();
}

void Week::Play() {
  _end = _played + 60 * (_day ? _habits.Minutes : _habits.FirstDay);
  TakeGifts();
  if (_day < 2) Join();
  for (const auto& training : std::vector(App::Get<TrainingManager>().Models()))
    Get(App::Get<TrainingManager>().End(training.TrainingAreaId));
  auto& shop = App::Get<ShopManager>();
  if (Get(shop.GetPurchaseHistory()) && !IsUnderLimited(ShopMap.OrFirst(AdShop), shop.Buyer())) {
    Get(shop.RequestPurchaseForAds(AdShop));
    Pass(20);
  }
  Draw();
  FormTeam();
  while (_played < _end) {
    if (!GoOnWithTheStory() && !BreakLimits() && !VisitEvents()) FightAgain();
    if (_today.Fights % 5 == 0) RaiseSkills(), FormTeam();
  }
  TakeGifts();
  Draw();
  RaiseSkills();
  Exchange();
  Train();
}

void Week::Leave() {
  const auto& info = *Me().Info;
  _today.Rank = info.Level();
  _today.Gems = int(_gems), _today.Gold = int(_gold), _today.Cards = int(Me().Characters->size());
  _today.Episodes = int(std::ranges::count_if(Records(), [](const auto& record) {
    return record->ClearCount > 0 && SeriesOf(record->QuestEpId).QuestCategory == QuestEnums::Category::MainStory;
  }));
  for (const auto& card : _team) _today.TeamLevel += card->Level / int(_team.size());
  std::set<int> kinds;
  for (const auto& card : *Me().Characters) {
    if (!kinds.insert(card->CharacterCardId).second) continue;
    for (std::size_t i = 1; i < std::size(Rarities); ++i) _today.Kinds[i - 1] += Rarities[i].Rarity == card->Rarity();
  }
  _team.clear();
  _scope.reset();
  _there.reset();
  ++_day;
  const auto today = std::chrono::floor<std::chrono::days>(_now);
  _now = today + std::chrono::days(1) + std::chrono::hours(19);
}

// Missions first: much of what they give comes as a present.
void Week::TakeGifts() {
  auto& missions = App::Get<MissionManager>();
  while (Get(missions.LoadUserDataOnDemand())) {
    const auto due = missions.Missions().FilterReceivableMissionIds();
    if (due.empty() || Get(missions.ReceiveMissionReward(due)) != MissionManager::Receipt::Done) break;
  }
  auto& presents = App::Get<PresentManager>();
  const auto list = Get(presents.RequestList(ListFilter::All, ListOrder::Desc, 0));
  std::vector<std::string> ids;
  for (const auto& present : list->Presents) ids.push_back(present->Id);
  if (!ids.empty()) Get(presents.RequestReceive(ids));
}

// What costs nothing, all tickets, and ten at once for gems: the cheapest that there is.
void Week::Draw() {
  auto& gachas = App::Get<GachaManager>();
  const auto has = [](int resource) {
    const auto item = FindBy(*Me().Items, &UserItemModel::ItemId, resource);
    return resource == ItemConst::FreeGemId ? int(Me().Info->TotalGem()) : item ? item->Count : 0;
  };
  for (;;) {
    const auto list = Get(gachas.GetPlayableList());
    std::pair<int, int> chosen;
    int price = 1 << 30;
    for (const GachaModel& gacha : list->PlayableList) {
      for (const GachaProductModel& product : gacha.Products) {
        const bool isWanted = product.IsFree() || product.ResourceId / 1000 == 7 ||
                              (product.ResourceId == ItemConst::FreeGemId && product.Amount >= 10);
        const int cost = product.IsFree() ? 0 : product.Cost;
        if (!isWanted || product.IsUsedUp() || cost >= price || (cost > 0 && has(product.ResourceId) < cost)) continue;
        price = cost, chosen = {gacha.GachaId, product.GachaProductId};
      }
    }
    if (chosen.first == 0) return;
    const auto drawn = Get(gachas.Play(chosen.first, chosen.second));
    if (!drawn) return;
    _today.Drawn += int(drawn->Prizes.size());
    if (drawn->Prizes.size() >= 10) BeGlad();
  }
}

void Week::FormTeam() {
  const Lineup lineup = ProcessAutoFormation(*Me().Characters, GetUnlockedDeckLinkCount(Me().Info->Level()));
  auto& decks = App::Get<DeckManager>();
  decks.ChangeLineup(1, lineup);
  Get(decks.RequestUpdateDeck());
  ApplyLinks(lineup);
  _team.clear();
  _power = 0;
  for (const Lineup::Place& place : lineup.Places) {
    if (!place.Member) continue;
    _team.push_back(Me().GetCharacter(place.Member->ObjectCd));
    _power += place.Member->GetDeckTotalPower();
  }
}

// With cards of the same look, then with books.
void Week::RaiseSkills() {
  auto& manager = App::Get<CharacterManager>();
  for (const Card& card : Cards(_team)) {
    if (card->IsSkillLevelsMax()) continue;
    std::vector<const UserCharacterModel*> all, leaders;
    for (const Card& one : *Me().Characters) all.push_back(one.get());
    for (const Card& one : _team) leaders.push_back(one.get());
    std::vector<std::string> twins;
    for (const auto* twin : FilterSkillFortifyCharacters(*card, all, true, leaders)) {
      const bool isNeeded = std::ranges::any_of(_team, [&](const Card& one) { return one.get() == twin; });
      if (!isNeeded && twin->CanExchange() && !twin->IsTraining && twins.size() < MostFortifyMaterials)
        twins.push_back(twin->ObjectCd);
    }
    if (!twins.empty() && _gold > GoldKept * 2 && Get(manager.SkillFortifiedByCharacter(card->ObjectCd, twins)))
      ++_today.Raised;
    const auto& facts = FactsOf(card->Rarity());
    const auto books = FindBy(*Me().Items, &UserItemModel::ItemId, facts.SkillFortifyItem);
    const int each = CostPerFortify(card->Rarity(), 1);
    const int count = std::min({books ? books->Count : 0, int((_gold - GoldKept) / each),
                                card->TotalSkillMaxLevel() - card->TotalSkillLevel()});
    if (count > 0 && Get(manager.SkillFortifiedByItem(card->ObjectCd, facts.SkillFortifyItem, count)))
      _today.Raised += count;
  }
}

// Whoever is not at the limit goes where most is learned for a ticket.
void Week::Train() {
  auto& trainings = App::Get<TrainingManager>();
  std::vector<TrainingModel> places(TrainingMasters.begin(), TrainingMasters.end());
  std::ranges::stable_sort(places, std::greater(),
                           [](const auto& one) { return one.Exp / std::max(1, one.TicketCount); });
  for (const TrainingModel& place : places) {
    const auto isCleared = [](int episode) { return IsCleared(Records(), episode); };
    const auto tickets = FindBy(*Me().Items, &UserItemModel::ItemId, place.TicketId);
    if (!IsDisplayable(place, false, true) || IsLocked(place, isCleared) || trainings.In(place.TrainingAreaId) ||
        !tickets || tickets->Count < place.TicketCount || _gold < place.MoneyCount)
      continue;
    const auto pupil =
        std::ranges::find_if(_team, [](const Card& card) { return !card->IsLevelMax() && !card->IsTraining; });
    if (pupil == _team.end()) return;
    if (Get(trainings.Start(place.TrainingAreaId, (*pupil)->ObjectCd))) ++_today.Trained;
  }
}

// Each medal buys the first thing that it can. Gold does when there is more than skills will take soon.
void Week::Exchange() {
  auto& exchanges = App::Get<ExchangeManager>();
  if (!Get(exchanges.LoadUserDataOnDemand())) return;
  for (const UserExchangeModel& shop : std::vector(exchanges.GetUserExchangeModels())) {
    const int medal = ExchangeShopMap.OrFirst(shop.ShopId).MedalId;
    if (medal / 1000 != 4 && medal != ItemConst::MarkaId) continue;  // books and gems are better kept
    for (const UserExchangeProductModel& product : shop.Products) {
      const auto* row = ExchangeShopProductListMap.Find(product.ProductId);
      const auto canHave = [&] {
        return (medal != ItemConst::MarkaId || _gold - row->MedalCount > GoldSaved) &&
               !ValidateBeforeExchangeRequest(shop.ShopId, product.ProductId);
      };
      while (row && product.ShouldDisplay == 1 && canHave() &&
             Get(exchanges.Exchange(shop.ShopId, product.ProductId, 1)))
        ++_today.Exchanged;
    }
  }
}

// A few friends, and a guild that takes everybody.
void Week::Join() {
  auto& friends = App::Get<FriendManager>();
  Get(friends.GetFriendData());
  if (Get(friends.SearchAuto())) {
    std::vector<std::string> codes;
    for (const FriendModel& one : friends.SearchedFriends.All()) codes.push_back(one.UserCd);
    if (codes.size() > 5) codes.resize(5);
    if (!codes.empty()) Get(friends.Apply(codes, true));
  }
}

Week::Cards Week::FightersFor(const QuestEpModel& episode) const {
  Cards all = *Me().Characters, chosen;
  std::ranges::stable_sort(all, std::greater(), [](const Card& card) { return card->GetDeckTotalPower(); });
  FormationSelection selection(episode.QuestEpId);
  for (const Card& card : all) {
    if (selection.IsReady()) break;
    if (card->IsTraining || selection.WhyNot(card.get())) continue;
    selection.Add(card.get());
    chosen.push_back(card);
  }
  return selection.IsReady() ? chosen : Cards();
}

// Whoever has none left uses what gives one back, and then waits for the next.
bool Week::HasLamp(const QuestEpModel& episode) {
  auto& credits = App::Get<CreditController>();
  const auto canPlay = [&] { return credits.CanYouPlayBattleBy(episode.CreditCount, true); };
  _there->By.Sleep(1.1f);
  if (canPlay()) return true;
  const auto item = FindBy(*Me().Items, &UserItemModel::ItemId, ItemConst::CreditRecovery);
  if (item && item->Count > 0 && Get(App::Get<UserManager>().RequestRecoveryCreditByItem(item->ItemId, 1))) return true;
  while (!canPlay() && _played < _end) {
    Pass(60);
    ++_today.Dark;
    _there->By.Sleep(1.1f);
  }
  return canPlay();
}

Week::Outcome Week::Fight(const QuestEpModel& episode, std::optional<LimitBreakContext> limitBreak) {
  const Cards fighters = FightersFor(episode);
  if (fighters.empty() || !HasLamp(episode)) return Outcome::Stayed;
  auto& battles = App::Get<BattleManager>();
  if (!Get(battles.StartBattle(
          {.EpisodeId = episode.QuestEpId, .DeckId = 1, .Characters = fighters, .LimitBreak = limitBreak})))
    return Outcome::Stayed;
  const BuiltBattle built = BuildQuestBattle(episode.QuestEpId, fighters);
  for (FighterData& fighter : built.Start->Teams[0]) fighter.Ai = HandOf(_habits.Hand);
  const Played fight = ::Play(built.Start, _habits.Luck * 7919 + unsigned(_day * 1000 + _today.Fights));
  const bool won = fight.Winner == 0;
  Pass(int(fight.Seconds) + BetweenFights);
  std::vector<int> medals;
  const QuestMissionModel& missions = QuestMissionMap.OrFirst(episode.QuestMissionId);
  if (won) medals = {missions.MissionId1, missions.MissionId2, missions.MissionId3};
  Get(battles.EndBattle(won ? BattleResultStatus::Win : BattleResultStatus::Lose, medals, {}));
  ++_today.Fights;
  _today.Lost += !won;
  if (std::exchange(_rank, Me().Info->Level()) != _rank) BeGlad();
  return won ? Outcome::Won : Outcome::Lost;
}

// Whoever has lost comes back stronger.
bool Week::GoOnWithTheStory() {
  const auto playable = PlayableEpisodes(Records(), LatestMainStory(Records()));
  if (playable.empty() || IsCleared(Records(), playable.front()->QuestEpId)) return false;
  const QuestEpModel& next = *playable.front();
  const auto beaten = _beatenAt.find(next.QuestEpId);
  if (beaten != _beatenAt.end() && _power < beaten->second * 21 / 20) return false;
  const Outcome outcome = Fight(next);
  if (outcome == Outcome::Lost) _beatenAt[next.QuestEpId] = _power;
  if (outcome == Outcome::Won) {
    Pass(35);  // its scenes
    BeGlad();
  }
  return outcome != Outcome::Stayed;
}

bool Week::BreakLimits() {
  for (const Card& card : Cards(_team)) {
    const int sheet = card->FindLimitBreakCapableSheet();
    if (!card->IsLevelMax() || card->IsLimitBreakMaxedOut()) continue;
    if (card->IsTargetLimitBreakPanelReadyToExecute(sheet)) {
      if (!Get(App::Get<CharacterManager>().LimitBreakPanelCompleted(card->ObjectCd, sheet))) return false;
      BeGlad();
      return true;
    }
    for (int number = 1; number <= PanelsOfSheet; ++number) {
      const LimitBreakModel* panel = card->GetLimitBreak(sheet, number);
      if (!panel || card->IsTargetEnemyFinishedForLimitBreak(sheet, number)) continue;
      const auto beaten = _beatenAt.find(panel->QuestEpId);
      if (beaten != _beatenAt.end() && _power < beaten->second * 21 / 20) break;
      const Outcome outcome =
          Fight(QuestEpisodeMap.OrFirst(panel->QuestEpId),
                LimitBreakContext{card->ObjectCd, panel->LimitBreakId, sheet, number, panel->QuestDifficulty});
      if (outcome == Outcome::Lost) _beatenAt[panel->QuestEpId] = _power;
      return outcome != Outcome::Stayed;
    }
  }
  return false;
}

// The day's quests as often as they count, and three fights of the event: at the highest level that fits the team.
bool Week::VisitEvents() {
  int level = 0;
  for (const Card& card : _team) level += card->Level / int(_team.size());
  for (const QuestSeriesModel& series : QuestSeriesMap) {
    const bool isEvent = series.QuestSeriesId / 1000 == 3 || series.QuestSeriesId / 1000 == 4;
    if (series.QuestCategory == QuestEnums::Category::MainStory || (series.ClearLimit < 1 && !isEvent) ||
        !IsOnSchedule(series) || IsClearLimitReached(Records(), series))
      continue;
    const QuestEpModel* best = nullptr;
    for (const QuestStoryModel& story : QuestStoryGroupedMap.Find(series.QuestSeriesId)) {
      for (const QuestEpModel* episode : PlayableEpisodes(Records(), story.QuestStoryId)) {
        const bool isOpen = RefusalOf(Records(), *episode, Me().Info->Level()) == QuestRefusal::None;
        const auto beaten = _beatenAt.find(episode->QuestEpId);
        if (isOpen && LevelOf(*episode) <= level + 10 && beaten == _beatenAt.end() &&
            (!best || LevelOf(*episode) > LevelOf(*best)))
          best = episode;
      }
    }
    if (!best || (isEvent && _beatenAt[-series.QuestSeriesId] == _day * 10 + 3)) continue;
    if (isEvent) {
      int& count = _beatenAt[-series.QuestSeriesId];
      count = std::max(count, _day * 10) + 1;
    }
    const Outcome outcome = Fight(*best);
    if (outcome == Outcome::Lost) _beatenAt[best->QuestEpId] = _power;
    return outcome != Outcome::Stayed;
  }
  return false;
}

// For experience only.
void Week::FightAgain() {
  const QuestEpModel* latest = nullptr;
  for (const auto& record : Records()) {
    const QuestEpModel& episode = QuestEpisodeMap.OrFirst(record->QuestEpId);
    if (record->ClearCount > 0 && SeriesOf(record->QuestEpId).QuestCategory == QuestEnums::Category::MainStory &&
        (!latest || LevelOf(episode) > LevelOf(*latest)))
      latest = &episode;
  }
  ++_today.Plain;
  if (!latest || Fight(*latest) == Outcome::Stayed) Pass(60);
}
