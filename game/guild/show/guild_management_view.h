// The members of the player's guild, its invitations, the requests to join, and the search for players. Pages and
// buttons that the player's role does not allow are hidden.
#pragma once
#include "engine/ui/list.h"
#include "engine/ui/toggle.h"
#include "game/guild/show/guild_cells.h"

class GuildManagementView : public Node {
  PARTS(SheetTabs, tabs)
  PARTS(List, members, invites, requests)
  PARTS(Node, memberSearch)
  PARTS(Text, message)
  PARTS(OrbelButton, idSearchButton)

 protected:
  void Created() override;
  void Shown() override;

 private:
  enum Page { Members, Invites, Requests, Search };
  void Open(int page);
  void LoadTabs();
  void LoadMembers();
  void LoadInvites();
  void LoadRequests();
  void TellWhenEmpty();
  Task<> AssignRole(std::string userCd);
  Task<> ReleaseRole(std::string userCd);
  Task<> Kick(std::string userCd);
};
