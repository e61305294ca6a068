#include "game/guild/guild_chat_model.h"

#include <algorithm>
#include <charconv>

#include "engine/base/log.h"
#include "game/character/user_character_model.h"
#include "game/core/server_timer.h"
#include "game/master/quest_rows.h"
#include "game/player/user_manager.h"

std::string ReliefReference::ToText() const { return Format("{0}:{1}:{2}:{3}", CardId, Sheet, Panel, CharacterCd); }

std::optional<ReliefReference> ReliefReference::From(std::string_view text) {
  const std::vector<std::string> fields = Split(text, ':');
  if (fields.size() < 4) return std::nullopt;
  ReliefReference relief{.CharacterCd = fields[3]};
  int* numbers[] = {&relief.CardId, &relief.Sheet, &relief.Panel};
  for (std::size_t i = 0; i < std::size(numbers); ++i) {
    const char* end = fields[i].data() + fields[i].size();
    if (fields[i].empty() || std::from_chars(fields[i].data(), end, *numbers[i]).ptr != end) return std::nullopt;
  }
  return relief;
}

const LimitBreakModel* ReliefReference::LimitBreak() const {
  UserCharacterModel card{.CharacterCardId = CardId};
  card.SetMasterData();
  return card.GetLimitBreak(Sheet, Panel);
}

std::string ReliefReference::CharacterName() const {
  UserCharacterModel card{.CharacterCardId = CardId};
  card.SetMasterData();
  return card.Name();
}

std::string ReliefReference::StoryName() const {
  const LimitBreakModel* row = LimitBreak();
  const QuestEpModel* episode = row ? QuestEpisodeMap.Find(row->QuestEpId) : nullptr;
  const QuestStoryModel* story = episode ? QuestStoryMap.Find(episode->QuestStoryId) : nullptr;
  return story ? story->StoryName : "";
}

bool GuildChatModel::IsMyPost() const {
  const auto& info = App::Get<UserManager>().GetUser().Info;
  return info && info->UserId() == UserCd;
}

std::optional<ReliefReference> GuildChatModel::Relief() const {
  const auto relief = ReliefReference::From(Value);
  if (!relief) Log::Warn("The call for help {0} is damaged: {1}", Sequence, Value);
  return relief;
}

int GuildChatModel::ReliefSecondsLeft() const {
  const auto posted = ParseDate(PostDate, DateFormat);
  if (!posted) return 0;
  const Span left = *posted + std::chrono::seconds(ReliefSeconds) - App::Get<ServerTimer>().GetServerTimeNow();
  return std::max(int(std::chrono::duration_cast<std::chrono::seconds>(left).count()), 0);
}

std::string GuildChatModel::ReliefTime() const {
  return ReliefTimeuped() ? "救援期間外" : GetLimitTime(ReliefSecondsLeft());
}
