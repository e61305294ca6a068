#include "game/guild/guild_chat_model.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "game/card/limit_break_rules.h"
#include "game/card/user_character_model.h"
#include "game/core/server_timer.h"
#include "game/guild/guild_manager.h"
#include "game/master/quest_rows.h"
#include "game/player/user_manager.h"

std::string ReliefReference::ToText() const { return Format("{0}:{1}:{2}:{3}", CardId, Sheet, Panel, CharacterCd); }

std::optional<ReliefReference> ReliefReference::From(std::string_view text) {
  const std::vector<std::string> fields = Split(text, ':');
  if (fields.size() < 4) return std::nullopt;
  ReliefReference relief{.CharacterCd = fields[3]};
  int* numbers[] = {&relief.CardId, &relief.Sheet, &relief.Panel};
  for (std::size_t i = 0; i < std::size(numbers); ++i) {
    if (!ReadNumber(fields[i], *numbers[i])) return std::nullopt;
  }
  return relief;
}

const LimitBreakModel* ReliefReference::LimitBreak() const {
  return UserCharacterModel{.CharacterCardId = CardId}.GetLimitBreak(Sheet, Panel);
}

std::string ReliefReference::CharacterName() const { return UserCharacterModel{.CharacterCardId = CardId}.Name(); }

std::string ReliefReference::StoryName() const {
  const LimitBreakModel* row = LimitBreak();
  const QuestEpModel* episode = row ? QuestEpisodeMap.Find(row->QuestEpId) : nullptr;
  const QuestStoryModel* story = episode ? QuestStoryMap.Find(episode->QuestStoryId) : nullptr;
  return story ? story->StoryName : "";
}

bool GuildChatModel::IsMyPost() const { return App::Get<UserManager>().GetUser().UserId() == UserCd; }

std::string GuildChatModel::UserName() const {
  const UserCacheModel* user = App::Get<GuildManager>().GetCachedUser(UserCd);
  return user ? user->UserName : "";
}

std::string GuildChatModel::Prefix() const {
  using enum GUILD_CHAT_TYPE;
  const bool hasNone = Type == SYSTEM_NOTICE_FREE_WORD || Type == SYSTEM_LOCAL_NO_MORE_MESSAGE || IsReliefType();
  return hasNone ? "" : std::to_string(Sequence) + ": ";
}

std::string GuildChatModel::Message() const {
  using enum GUILD_CHAT_TYPE;
  const auto tell = [this](std::string_view pattern, std::string_view value = {}) {
    return Prefix() + Format(pattern, UserName(), value);
  };
  switch (Type) {
    case PLAYER_POST_MESSAGE:
    case SYSTEM_NOTICE_FREE_WORD:
      return Prefix() + Value;
    case SYSTEM_NOTICE_CREATE_GUILD:
      return tell("{0}が{1}を設立しました！", App::Get<GuildManager>().MyGuildName());
    case SYSTEM_NOTICE_MEMBER_JOIN:
      return tell("{0}が同盟に加入しました！");
    case SYSTEM_NOTICE_MEMBER_LEAVE:
      return tell("{0}が同盟を離脱しました！");
    case SYSTEM_NOTICE_APPOINT_ROLE: {
      const GuildMemberRoleModel* role = GuildMemberRoleMap.Find(std::atoi(Value.c_str()));
      return tell("{0}が{1}に任命されました！", role ? role->Name : "");
    }
    case SYSTEM_NOTICE_CHANGE_NAME:
      return tell("同盟名が{1}に変更されました！", Value);
    case SYSTEM_NOTICE_CHANGE_POLICY:
      return tell("方針が{1}に変更されました！", GuildPolicyTitle(std::string_view(Value)));
    case SYSTEM_NOTICE_CHANGE_AUTO_APPROVAL:
      return tell("加入条件が{1}に変更されました！", GuildModel::GetAutoApprovalText(Value));
    case SYSTEM_NOTICE_CHANGE_INTERNAL_MESSAGE:
      return tell("伝達事項が更新されました！");
    case SYSTEM_LOCAL_NO_MORE_MESSAGE:
      return "これより以前の投稿はありません";
    default:
      return "";
  }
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

const GuildOfferModel* GuildChatModel::Offer() const {
  const auto relief = Relief();
  return relief ? App::Get<GuildManager>().GetGuildOffer(relief->CharacterCd, relief->Sheet, relief->Panel) : nullptr;
}

bool GuildChatModel::AlreadyRelief() const {
  const GuildOfferModel* offer = Offer();
  return offer && offer->HaveYouPlayed == 1;
}

bool GuildChatModel::IsCalling() const {
  if (ReliefTimeuped()) return false;
  if (!IsMyPost()) return Offer() && !AlreadyRelief();
  const auto relief = Relief();
  const auto card = relief ? App::Get<UserManager>().GetUser().GetCharacter(relief->CharacterCd) : nullptr;
  return card && !IsWon(*card, relief->Sheet, relief->Panel);
}
