// The rows of the guild lists: guilds, members, invitations, requests and search results.
#pragma once
#include "game/guild/guild_manager.h"
#include "game/icons/character_icon.h"

class GuildCell : public Node {
  PARTS(Text, nameLabel, policyLabel, autoApprovalLabel, memberCountLabel)

 public:
  PARTS(OrbelButton, draftRequestButton, draftInviteApprovalButton, draftInviteRejectButton, draftRequestCancelButton)
  PARTS(Node, sentDraftMessageLabel)  // the player has sent a request
  enum Mode { SendDraftRequest, SentDraftRequest, ManageDraftInvite, CancelDraftRequest };
  void Fill(const GuildModel& guild, Mode mode);
};

// The part of a row that shows the player.
class GuildPlayerCell : public Node {
  PARTS(CharacterIcon, icon)
  PARTS(Text, nameLabel, levelLabel, lastLoginLabel, guildNameLabel)

 public:
  void Fill(const GuildPlayer& player, bool showsGuild = false);
};

class GuildMemberManageCell : public Node {
  PARTS(GuildPlayerCell, player)
  PARTS(Text, roleLabel, rankingPointLabel)
  PARTS(Node, actions)

 public:
  PARTS(OrbelButton, kickButton, assignRoleButton, releaseRoleButton)
  void Fill(const GuildMemberModel& member);
};

// An invitation of the guild.
class GuildDraftInviteCell : public Node {
  PARTS(GuildPlayerCell, player)

 public:
  PARTS(OrbelButton, cancelButton)
  void Fill(const GuildDraftInviteModel& invite);
};

// A request to join.
class GuildDraftRequestCell : public Node {
  PARTS(GuildPlayerCell, player)

 public:
  PARTS(OrbelButton, rejectButton, approvalButton)
  void Fill(const UserGuildDraftRequestModel& request);
};

// A player who can be invited.
class GuildSearchPlayerResultCell : public Node {
  PARTS(GuildPlayerCell, player)

 public:
  PARTS(OrbelButton, sendInviteButton)
  PARTS(Node, sentLabel)
  void Fill(const UserCacheModel& user);
};
