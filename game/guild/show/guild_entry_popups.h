// Windows for players without a guild: the first menu, founding a guild, and searching for one.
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

// A tap sends a request. The window closes together with the search below it, at once when the guild accepts all
// requests.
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

// The invitations to the player, and the player's open requests.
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
