// The guild screen: the chat and the members of the player's guild or, without one, the buttons to found or find one.
#pragma once
#include "game/gui/count_badge.h"
#include "game/gui/page_tab.h"
#include "game/gui/scene_view.h"
#include "game/guild/show/guild_chat_view.h"
#include "game/guild/show/guild_detail_view.h"
#include "game/guild/show/guild_management_view.h"

class GuildView : public BaseSceneView {
  PARTS(Node, joined, notJoined, waysIn)
  PARTS(PageTab, chatButton, memberListButton)
  PARTS(OrbelButton, guildOfferButton, createButton, guildSearchButton, dissolveButton, leaveButton)
  PARTS(CountBadge, chatBadge, requestBadge, offerBadge)
  PARTS(Text, penaltyLabel)
  PARTS(GuildDetailView, detailView)
  PARTS(GuildChatTableView, chatView)
  PARTS(GuildManagementView, managementView)
  PARTS(Many<FighterView>, strangers)  // shown while the player has no guild

 public:
  bool BackScene() override;
  std::string Title() const override { return _mode == MemberList ? "メンバーリスト" : "同盟"; }

 protected:
  void Created() override;
  void Shown() override { Run(Arrive()); }
  void ShowRecord() override;

 private:
  enum Mode { NoJoin, Chat, MemberList };
  Task<> Arrive();
  Task<> TellNotice();
  void ShowMode(Mode mode);
  Task<> OfferWaysIn();
  Task<> Dissolve();
  Task<> Leave();
  Mode _mode = NoJoin;
};
