#include "tests/flow/week.h"

#include <algorithm>

#include "game/card/limit_break_rules.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/gacha/gacha_manager.h"
#include "game/gui/popup_manager.h"
#include "game/guild/guild_manager.h"
#include "game/master/consts.h"
#include "game/master/queries.h"
#include "game/master/rarity.h"
#include "game/player/notice_manager.h"
#include "game/player/user_manager.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/pvp_manager.h"
#include "game/quest/quest_manager.h"
#include "game/rewards/mission_manager.h"
#include "game/rewards/present_manager.h"
#include "game/shop/shop_manager.h"
#include "game/shop/shop_rules.h"
#include "game/social/friend_manager.h"

using MiscEnums::LeagueType;

namespace {

constexpr int AdShop = 1;

UserModel& Me() { return App::Get<UserManager>().GetUser(); }
const QuestRecords& Records() { return App::Get<QuestManager>().Records(); }
bool IsGuildOpen() { return Me().Info->Level() >= ConstOr("guild_open_level", 0); }

}  // namespace

Week::Week(Habits habits, std::filesystem::path data, std::filesystem::path world, DateTime start)
    : _habits(habits), _data(std::move(data)), _world(std::move(world)), _now(start) {}
Week::~Week() = default;

void Week::WaitFor(const std::function<bool()>& isDone) {
  const auto& popups = App::Get<PopupManager>();
  const auto isOver = [&] { return isDone() || popups.IsPopupOpened(); };
  for (int told = 0; !isDone(); ++told) {
    if (told > 3 || !_there->Game.StepUntil(isOver, 30))
      throw PlayerError(Format("on day {0}, after {1} and {2} nothing goes on", _day + 1,
                               ::Join(std::vector(_there->Asked.end() - 6, _there->Asked.end()), " "),
                               _told.empty() ? "" : _told.back()));
    if (isDone()) break;
    _there->By.Sleep(0.5f);
    _told.push_back(
        Format("day {0}, {1}: {2}", _day + 1, _there->Asked.back(),
               _there->By.Sees("MessagePopup") ? _there->By.Read("MessagePopup.message") : popups.Top()->Name()));
    _there->By.Enter();
  }
  Look();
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
  ++_today.Joys;
}

DayOfPlay Week::NextDay() {
  _today = {};
  _visits.clear();
  ComeIn();
  Play();
  Leave();
  return _today;
}

// Starts the client, and closes everything that opens by itself until the home screen is free.
void Week::ComeIn() {
  _there = std::make_unique<Client>(_data, _world, "none", FormatDate(_now, ServerDateFormat));
  _scope = std::make_unique<App::Scope>(_there->Game);
  _there->Server->Seed(_habits.Luck * 1000 + unsigned(_day));
  Player& by = _there->Begin();
  for (float calm = 0; calm < 1.5f; calm += 0.3f) {
    by.Sleep(0.3f);
    if (by.Sees("TextInputPopup")) _there->EnterName();
    const PopupWindowBase* top = App::Get<PopupManager>().Top();
    if (!by.Sees("userName") || top) calm = 0;
    if (!top) continue;
    if (++_today.Taps > 30) throw PlayerError(top->Name() + " does not let anybody in");
    const char* buttons[] = {"LoginBonusReceiveEffectPopup.backgroundButton", "DailyAppealPopup.nextStepButton"};
    const auto button = std::ranges::find_if(buttons, [&](const char* one) { return by.Sees(one); });
    button == std::end(buttons) ? by.Enter() : by.Tap(*button);
  }
  const auto& notices = App::Get<NoticeManager>();
  _today.Waiting = notices.Presents.Get() + notices.Missions.Get();
}

void Week::Play() {
  _end = _played + 60 * (_day ? _habits.Minutes : _habits.FirstDay);
  LookAtLeague();
  TakeGifts();
  Join();
  FetchPupils();
  auto& shop = App::Get<ShopManager>();
  if (Get(shop.GetPurchaseHistory()) && !IsUnderLimited(ShopMap.OrFirst(AdShop), shop.Buyer())) {
    Get(shop.RequestPurchaseForAds(AdShop));
    Pass(20);
  }
  Draw();
  FormTeam();
  LiveInGuild();
  while (_played < _end) {
    const bool hasGone = FightInLeague() || GoOnWithTheStory(Mood::Careful) || BreakLimits(Mood::Careful) ||
                         GoOnWithTheStory(Mood::Brave) || BreakLimits(Mood::Brave) || ClimbStairs() || VisitEvents();
    if (!hasGone) FightAgain();
    if (_today.Fights % 5 == 0) RaiseSkills(), FormTeam();
  }
  TakeGifts();
  Draw();
  Exchange();
  RaiseSkills();
  Convert();
  Train();
}

void Week::Leave() {
  _today.Wait = std::max(_today.Wait, (_played - _glad) / 60);
  const auto& info = *Me().Info;
  _today.Rank = info.Level();
  for (const UserLeagueModel& league : Me().Info->Leagues.value_or(std::vector<UserLeagueModel>()))
    _today.LeagueScore = std::max(_today.LeagueScore, league.Score);
  _today.Medals = {};
  for (int medal = 4001; medal <= 4006; ++medal) _today.Medals[std::size_t(medal - 4001)] = int(Owned(medal));
  const auto& mine = App::Get<GuildManager>().MyGuild();
  _today.GuildScore = mine ? mine->Score : 0;
  _today.Gems = int(_gems), _today.Gold = int(_gold), _today.Cards = int(Me().Characters->size());
  _today.Episodes = int(std::ranges::count_if(Records(), [](const auto& record) {
    return record->ClearCount > 0 && SeriesOf(record->QuestEpId).QuestCategory == QuestEnums::Category::MainStory;
  }));
  _today.Stars = int(std::ranges::count_if(Records(), [](const auto& record) {
    return record->ClearedMissions.size() == 3 &&
           SeriesOf(record->QuestEpId).QuestCategory == QuestEnums::Category::MainStory;
  }));
  _today.TeamLevel = MeanLevel(_team);
  std::set<int> kinds;
  for (const auto& card : *Me().Characters) {
    if (!kinds.insert(card->CharacterCardId).second) continue;
    for (std::size_t i = 1; i < std::size(Rarities); ++i) _today.Kinds[i - 1] += Rarities[i].Rarity == card->Rarity();
  }
  _still = _today.Joys > 0 ? 0 : _still + 1;
  _today.Still = _still;
  _team.clear(), _pupils.clear();
  _scope.reset();
  _there.reset();
  ++_day;
  const auto today = std::chrono::floor<std::chrono::days>(_now);
  _now = today + std::chrono::days(1) + std::chrono::hours(19);
}

// Missions come first, as they send many of their rewards to the present box.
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

// Draws for free and with tickets, and the cheapest ten cards that gems can buy.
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

// Adds a few friends, and joins the first guild that accepts everybody.
void Week::Join() {
  auto& friends = App::Get<FriendManager>();
  if (Get(friends.GetFriendData()) && friends.Friends.Count() < 5 && Get(friends.SearchAuto())) {
    std::vector<std::string> codes;
    for (const FriendModel& one : friends.SearchedFriends.All()) codes.push_back(one.UserCd);
    if (codes.size() > 5) codes.resize(5);
    if (!codes.empty()) Get(friends.Apply(codes, true));
  }
  auto& guilds = App::Get<GuildManager>();
  if (!IsGuildOpen() || guilds.IsJoinedGuild()) return;
  const auto found = Get(guilds.RequestSearchGuild("", true, std::nullopt));
  for (const GuildModel& guild : found.value_or(std::vector<GuildModel>())) {
    if (guild.MemberCount < GuildMemberLimit && Get(guilds.RequestSendDraftRequest(guild.Id))) return;
  }
}

// Writes a message, asks for help and helps others.
void Week::LiveInGuild() {
  auto& guilds = App::Get<GuildManager>();
  if (!IsGuildOpen() || !Get(guilds.RequestTop()) || !guilds.IsJoinedGuild()) return;
  if (Get(guilds.RequestPostChat("こんばんは！"))) ++_today.Said;
  for (const Card& card : _pupils) {
    if (!guilds.PendingRequest().empty() || !card->IsLevelMax() || card->IsLimitBreakMaxedOut()) continue;
    const int sheet = card->FindLimitBreakCapableSheet();
    for (int number = 1; number <= PanelsOfSheet && guilds.PendingRequest().empty(); ++number) {
      const LimitBreakModel* panel = card->GetLimitBreak(sheet, number);
      if (panel && panel->GuildClear == 1 && !card->IsTargetEnemyFinishedForLimitBreak(sheet, number))
        Get(guilds.RequestGuildOffer(card->ObjectCd, sheet, number));
    }
  }
  for (const GuildOfferModel& offer : std::vector(guilds.GuildOffers())) {
    if (offer.HaveYouPlayed == 0) Help(offer);
  }
}

// Reads the result of a season that has ended. Its rewards are in the present box.
void Week::LookAtLeague() {
  if (!IsReleased(LeagueType::ALeague)) return;
  const auto top = Get(App::Get<PvpManager>().GetTop(LeagueType::ALeague));
  if (top) _today.SeasonScore = top->PreviousScore;
  if (top) _today.Place = top->UserOverallRank;
}
