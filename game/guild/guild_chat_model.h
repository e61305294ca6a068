// What is said in a guild: by its members, by the guild itself, and when somebody asks for help.
#pragma once
#include "engine/base/record.h"
#include "game/master/card_rows.h"

struct GuildOfferModel;

enum class GUILD_CHAT_TYPE : int {
  PLAYER_POST_MESSAGE = 1,
  PLAYER_OFFER_RELIEF,
  SYSTEM_NOTICE_FREE_WORD,
  SYSTEM_NOTICE_CREATE_GUILD,
  SYSTEM_NOTICE_MEMBER_JOIN,
  SYSTEM_NOTICE_MEMBER_LEAVE,
  SYSTEM_NOTICE_APPOINT_ROLE,          // Value: the role's id
  SYSTEM_NOTICE_CHANGE_NAME,           // the new name
  SYSTEM_NOTICE_CHANGE_POLICY,         // the policy's id
  SYSTEM_NOTICE_CHANGE_AUTO_APPROVAL,  // 1 or 0
  SYSTEM_NOTICE_CHANGE_INTERNAL_MESSAGE,
  SYSTEM_LOCAL_NO_MORE_MESSAGE = 912  // never sent: above it there is nothing
};

// The panel of a card's limit-break sheet with which somebody wants help.
struct ReliefReference {
  int CardId = 0, Sheet = 0, Panel = 0;
  std::string CharacterCd;  // the card, in its owner's collection

  std::string ToText() const;  // as a message holds it
  static std::optional<ReliefReference> From(std::string_view text);
  const CharacterCardModel* Card() const { return CharacterCardMap.Find(CardId); }
  const LimitBreakModel* LimitBreak() const;  // or null
  std::string CharacterName() const;
  std::string StoryName() const;
};

struct GuildChatModel {
  RECORD((int, GuildId, "guildId"), (int, Sequence, "sequence"),  // counts in each guild by itself
         (std::string, UserCd, "userCd"), (GUILD_CHAT_TYPE, Type, "type"), (std::string, Value, "value"),
         (std::string, PostDate, "postDate"))
  static constexpr std::string_view DateFormat = "yyyy-MM-ddTHH:mm:ss.000Z";  // in Japan time, whatever it looks like
  static constexpr int ReliefSeconds = 86400;                                 // then nobody can answer any more

  bool IsReliefType() const { return Type == GUILD_CHAT_TYPE::PLAYER_OFFER_RELIEF; }
  bool IsSystemType() const { return Type >= GUILD_CHAT_TYPE::SYSTEM_NOTICE_FREE_WORD; }
  bool IsMyPost() const;
  std::string UserName() const;                   // empty when nobody is named or known
  std::string Prefix() const;                     // its number, which stands before what members say and what happens
  std::string Message() const;                    // with the prefix
  std::optional<ReliefReference> Relief() const;  // nothing, and a line in the log, when it is damaged
  int ReliefSecondsLeft() const;                  // 0 when the time is up
  bool ReliefTimeuped() const { return ReliefSecondsLeft() == 0; }
  std::string ReliefTime() const;        // あと3時間
  const GuildOfferModel* Offer() const;  // null when nobody can help any more
  bool AlreadyRelief() const;            // the reader has helped
  bool IsCalling() const;                // the opponent still stands, and there is time
  static GuildChatModel CreateNoMoreMessage() {
    return {.UserCd = "0", .Type = GUILD_CHAT_TYPE::SYSTEM_LOCAL_NO_MORE_MESSAGE};
  }
};
