#include "game/battle/data/battle_manager.h"

#include "game/battle/data/quest_missions.h"
#include "game/deck/user_deck_model.h"
#include "game/net/api_client.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"

namespace {

constexpr ErrorRow BattleErrors[] = {
    {10013, "エラー", "予期せぬエラーが発生しました。"},
    {10014, "エラー", "予期せぬエラーが発生しました。"},
    {10016, "エラー", "予期せぬエラーが発生しました。"},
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

constexpr Call<UserResponse> Start{"battle", "start", BattleErrors};
constexpr Call<BattleResultModel> End{"battle", "end", BattleErrors};

struct Participant {
  RECORD((std::string, CharacterCd, "characterCd"), (int, Order, "order"))
};

}  // namespace

Task<bool> BattleManager::StartBattle(int episodeId, std::shared_ptr<UserDeckModel> deck) {
  BattleStartModel start{.EpisodeId = episodeId};
  std::vector<Participant> participants;
  for (const UserDeckSlotModel& slot : deck->Slots) {
    if (!slot.UserCharacter) continue;
    start.Characters.push_back(slot.UserCharacter);
    participants.push_back({slot.CharacterCd, int(participants.size()) + 1});
  }
  const auto answer = co_await Send(
      ::Start,
      {{"quest_ep_id", episodeId}, {"deckId", deck->DeckId}, {"participants", ToJson(participants)}, {"itemSets", ""}});
  if (!answer) co_return false;
  _start = std::move(start);
  _deck = std::move(deck);
  InGameEpisodeId.Set(_start);
  co_return true;
}

Task<bool> BattleManager::RetryBattle() { return StartBattle(_start.EpisodeId, _deck); }

Task<std::optional<BattleResultModel>> BattleManager::EndBattle(BattleResultStatus status,
                                                                std::vector<int> missionIds) {
  std::vector<BattleResultCharacterModel> before;
  for (const auto& card : _start.Characters) before.push_back({card, card->Exp, card->Level});
  std::vector<int> cleared;
  for (const QuestMissionMainModel* mission : MissionsOf(_start.EpisodeId)) {
    if (App::Get<QuestManager>().IsMissionCleared(_start.EpisodeId, mission->MissionMainId))
      cleared.push_back(mission->MissionMainId);
  }
  Params params{{"status", int(status)}};
  if (!missionIds.empty()) params.emplace_back("missionIds", ToJson(missionIds));
  const auto answer = co_await Send(End, std::move(params));
  if (!answer) co_return std::nullopt;
  BattleResultModel result = *answer;
  result.EpisodeId = _start.EpisodeId;
  result.ClearedMissions = std::move(missionIds);
  result.BeforeClearedMissions = std::move(cleared);
  for (BattleResultCharacterModel& one : before) {
    if (const auto grown = App::Get<UserManager>().GetUser().GetCharacter(one.Character->ObjectCd))
      one.Character = grown;
  }
  result.ResultCharacters = std::move(before);
  co_return result;
}
