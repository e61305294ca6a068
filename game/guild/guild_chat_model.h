// A message in a guild's chat: from a member, from the system, or a call for help.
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
  SYSTEM_LOCAL_NO_MORE_MESSAGE = 912  // never sent; marks the beginning of the chat
};

// The panel of a card's limit-break sheet for which a member asks help.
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
  static constexpr std::string_view DateFormat =
      "yyyy-MM-ddTHH:mm:ss.000Z";              // Japan time, although the Z says otherwise
  static constexpr int ReliefSeconds = 86400;  // the time to answer a call for help

  bool IsReliefType() const { return Type == GUILD_CHAT_TYPE::PLAYER_OFFER_RELIEF; }
  bool IsSystemType() const { return Type >= GUILD_CHAT_TYPE::SYSTEM_NOTICE_FREE_WORD; }
  bool IsMyPost() const;
  std::string UserName() const;                   // empty when unknown
  std::string Prefix() const;                     // the message's number, shown before its text
  std::string Message() const;                    // with the prefix
  std::optional<ReliefReference> Relief() const;  // nothing, and a log line, when the text cannot be read
  int ReliefSecondsLeft() const;                  // 0 when the time is up
  bool ReliefTimeuped() const { return ReliefSecondsLeft() == 0; }
  std::string ReliefTime() const;        // あと3時間
  const GuildOfferModel* Offer() const;  // null when the call is over
  bool AlreadyRelief() const;            // the reader has helped
  bool IsCalling() const;                // the opponent still stands, and there is time
  static GuildChatModel CreateNoMoreMessage() {
    return {.UserCd = "0", .Type = GUILD_CHAT_TYPE::SYSTEM_LOCAL_NO_MORE_MESSAGE};
  }
};
