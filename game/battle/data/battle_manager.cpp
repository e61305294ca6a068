#include "game/battle/data/battle_manager.h"

#include <array>

#include "engine/base/format.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/guild/guild_screen.h"
#include "game/net/api_client.h"
#include "game/player/banner_manager.h"
#include "game/player/library_collection_manager.h"
#include "game/player/user_deck_model.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_rules.h"

namespace {

constexpr ErrorRow BattleErrors[] = {
    {10013, "エラー", "予期せぬエラーが発生しました。"},
    {10014, "エラー", "予期せぬエラーが発生しました。"},
    {10016, "エラー", "いっしょに戦う仲間のカードが見つかりません。\n編成を選び直してください。"},
    {10018, "エラー", "予期せぬエラーが発生しました。"},
    {10017, "エラー", "予期せぬエラーが発生しました。", true},
    {10022, "クレジット不足", "クレジットが足りません"},
    {10033, "クリア制限エラー", "対象のクエストの\nクリア制限回数を越えてます。"},
    {13009, "コンティニュー不可", "指定されたクエストはコンティニューできません。", true},
    {20010, "データ不整合", "一つ前のパネルをクリアしてから挑戦してください。"},
    {20011, "クエスト未解放", "指定されたクエストをクリアすると解放されます。"},
    {20012, "パネルクリア済", "すでにパネルはクリアしてます。"},
    {20014, "エラー", "予期せぬエラーが発生しました。\n 再起動をしてお試しください。"},
};

// A call for help of a guild mate may end while the player chooses the fighters.
constexpr auto CallErrors = [] {
  auto errors = std::to_array(BattleErrors);
  for (ErrorRow& row : errors) {
    if (row.Status == Status::LimitBreakPanelClearedAlready)
      row = {row.Status, "救援期間外", "この救援は、もう終わっています。"};
  }
  return errors;
}();

constexpr Call<UserResponse> Start{"battle", "start", BattleErrors},
    ChallengeStart{"battle", "challengeBattleStart", BattleErrors},
    LimitBreakStart{"battle", "limitBreakBattleStart", BattleErrors},
    GuildSupportStart{"battle", "guildSupportBattleStart", CallErrors}, Forfeited{"battle", "forfeit", BattleErrors},
    Continued{"battle", "continue", BattleErrors, 0, Caller::MustArrive};
constexpr Call<BattleResultModel> End{"battle", "end", BattleErrors, NoMerge, Caller::MustArrive},
    ChallengeEnd{"battle", "challengeBattleEnd", BattleErrors, NoMerge, Caller::MustArrive},
    LimitBreakEnd{"battle", "limitBreakBattleEnd", BattleErrors, NoMerge, Caller::MustArrive},
    GuildSupportEnd{"battle", "guildSupportBattleEnd", BattleErrors, NoMerge, Caller::MustArrive};

bool IsChallenge(int episodeId) { return SeriesOf(episodeId).QuestCategory == QuestEnums::Category::Event_Challenge; }

std::string ParticipantsOf(const BattleStartModel& start) {
  std::vector<Participant> all;
  for (const auto& card : start.Characters) {
    all.push_back({.CharacterCd = card->ObjectCd, .Order = int(all.size()) + 1});
    if (card == start.LentCharacter) all.back().Reinforcement = start.Lender;
  }
  return Replace(ToJson(all), ",\"reinforcement\":null", "");  // own cards are sent without this member
}

}  // namespace

Task<BattleManager::Started> BattleManager::StartBattle(BattleStartModel start) {
  std::vector<std::string> items;
  for (const auto& item : start.UsedItems) items.push_back(item->ObjectCd);
  Params params{{"quest_ep_id", start.EpisodeId},
                {"deckId", start.DeckId},
                {"participants", ParticipantsOf(start)},
                {"itemSets", Join(items, ",")}};
  if (const auto& card = start.LimitBreak) {
    params.emplace_back("limit_break_id", card->LimitBreakId);
    params.emplace_back("limit_break_sheet", card->LimitBreakSheet);
    params.emplace_back("enemy_panel_num", card->PanelNum);
    params.emplace_back("fortifyCharacterCd", card->FortifyCharacterCd);
    if (card->IsForMate()) params.emplace_back("guildPlayerCd", card->GuildPlayerCd);
  }
  const auto& call = start.LimitBreak ? start.LimitBreak->IsForMate() ? GuildSupportStart : LimitBreakStart
                     : IsChallenge(start.EpisodeId) ? ChallengeStart
                                                    : ::Start;
  const auto answer = co_await Send(call, std::move(params));
  if (&call == &GuildSupportStart && answer.Status == Status::LimitBreakPanelClearedAlready)
    ReturnTo(SceneNames::Guild);
  if (!answer) co_return nullptr;
  start.Campaigns = CampaignsOf(SeriesOf(start.EpisodeId));
  co_return std::make_shared<BattleStartModel>(std::move(start));
}

Task<BattleManager::Started> BattleManager::StartBattle(int episodeId, std::shared_ptr<UserDeckModel> deck) {
  return StartBattle({.EpisodeId = episodeId,
                      .DeckId = deck->DeckId,
                      .Characters = App::Get<UserManager>().GetUser().MembersOf(*deck)});
}

Task<BattleManager::Started> BattleManager::RetryBattle(BattleStartModel start) {
  start.UsedItems.clear();
  return StartBattle(std::move(start));
}

Task<bool> BattleManager::Forfeit() { co_return bool(co_await Send(Forfeited)); }

bool BattleManager::CanContinueEpisode(int episodeId) const { return StoryOf(episodeId).IsContinue > 0; }

Task<bool> BattleManager::RequestContinue(int episodeId) {
  co_return bool(co_await Send(Continued, {{"quest_ep_id", episodeId}}));
}

Task<std::optional<BattleResultModel>> BattleManager::EndBattle(BattleStartModel start, BattleResultStatus status,
                                                                std::vector<int> missionIds,
                                                                std::vector<int> secretMissionIds) {
  std::vector<BattleResultCharacterModel> before;
  for (const auto& card : start.Characters) {
    before.push_back({card, card->Exp, card->Level});
    if (card == start.LentCharacter) before.back().Owner = start.Lender.PlayerStatus;
  }
  std::vector<int> known;
  for (const auto& mission : App::Get<QuestManager>().GetUserQuestEpisode(start.EpisodeId).ClearedMissions)
    known.push_back(mission.QuestMissionId);
  const bool isChallenge = IsChallenge(start.EpisodeId), isLimitBreak = start.LimitBreak.has_value();
  Params params{{"status", int(status)}};
  if (!missionIds.empty() && !isChallenge && !isLimitBreak) params.emplace_back("missionIds", ToJson(missionIds));
  if (!secretMissionIds.empty() && !isLimitBreak) params.emplace_back("secretMissionIds", ToJson(secretMissionIds));
  const auto answer = co_await Send(isLimitBreak  ? start.LimitBreak->IsForMate() ? GuildSupportEnd : LimitBreakEnd
                                    : isChallenge ? ChallengeEnd
                                                  : End,
                                    std::move(params));
  if (!answer) co_return std::nullopt;
  App::Get<BannerManager>().UpdateBannerStatusPerQuestEnd();
  BattleResultModel result = *answer;
  App::Get<LibraryCollectionManager>().OnBattleEnd(result.AddedTagIds, isLimitBreak ? 0 : result.SecretCharacterCardId,
                                                   start.EpisodeId);
  UpdateUserData(result);
  result.Start = std::move(start);
  result.ClearedMissions = std::move(missionIds);
  result.BeforeClearedMissions = std::move(known);
  for (BattleResultCharacterModel& one : before) {
    one.IsInspired = std::ranges::count(result.InspiredCharacterCds, one.Character->ObjectCd) > 0;
    if (const auto grown = App::Get<UserManager>().GetUser().GetCharacter(one.Character->ObjectCd))
      one.Character = grown;
  }
  result.ResultCharacters = std::move(before);
  co_return result;
}
