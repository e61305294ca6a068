// What a player without a guild meets: the choice what to do, founding a guild, and looking for one.
#pragma once
#include "engine/ui/input_field.h"
#include "engine/ui/list.h"
#include "engine/ui/toggle.h"
#include "game/guild/show/guild_cells.h"
#include "game/guild/show/guild_popup.h"

enum class GuildInitialChoice { MyPage, Search, Make };

class GuildInitialMenuPopup : public GuildPopup {
  PARTS(OrbelButton, myPageButton, guildSearchButton, guildMakeButton)

 public:
  using Answer = GuildInitialChoice;
  void Dismiss() override { myPageButton.Tap(); }

 protected:
  void Created() override;
  void ShowRecord() override;
};

// Closes once the guild is founded.
class GuildCreatePopup : public GuildPopup {
  PARTS(InputField, nameField)
  PARTS(Choice, autoApprovalRadioButton, policyRadioButton)
  PARTS(Text, policyLine)
  PARTS(OrbelButton, createButton)

 protected:
  void Created() override;

 private:
  Task<> Create();
};

class GuildSearchPopup : public GuildPopup {
  PARTS(InputField, nameField)  // the guild's id
  PARTS(Choice, autoApprovalRadioButton, policyRadioButton)
  PARTS(OrbelButton, searchButton, draftListButton)

 protected:
  void Created() override;

 private:
  Task<> Search();
  Task<> ShowDrafts();
};

// A tap asks to be let in. It closes together with the search beneath it, at once when the guild lets everybody in.
class GuildSearchResultPopup : public GuildPopup {
  PARTS(List, list)
  PARTS(Text, message)

 public:
  void Fill(std::vector<GuildModel> guilds);

 protected:
  void Created() override;

 private:
  Task<> SendDraftRequest(int guildId);
};

// Invitations that the player has got, and requests that wait for an answer.
class UserDraftListPopup : public GuildPopup {
  PARTS(Tabs, tabs)
  PARTS(List, inviteList, requestList)
  PARTS(Text, message)

 public:
  void Fill(GuildDraftListForUserResponse drafts);

 protected:
  void Created() override;

 private:
  void Reload();
  Task<> ApproveInvite(int guildId);
  Task<> RejectInvite(int guildId);
  Task<> CancelRequest(int guildId);
  std::vector<GuildModel> _invited, _asked;
};
