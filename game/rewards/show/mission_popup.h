// The missions, with a tab for each group.
#pragma once
#include "engine/ui/gauge.h"
#include "engine/ui/list.h"
#include "game/core/calendar.h"
#include "game/gui/page_tab.h"
#include "game/gui/popup_manager.h"
#include "game/icons/contentable_icon.h"
#include "game/player/show/guild_button_mask.h"
#include "game/rewards/mission_manager.h"

class MissionGroupTabItem : public Node {
 public:
  PARTS(PageTab, button)
  PARTS(Text, badge)
  PARTS(Node, grayScale)  // shown while the group is locked
};

class MissionElementItem : public Node {
  PARTS(ContentableIcon, icon)
  PARTS(Text, title, reward, count, warning)
  PARTS(Gauge, progress)
  PARTS(Node, panelMask, decorated)
  PARTS(GuildButtonMask, guildMask)

 public:
  PARTS(OrbelButton, button)
  void Fill(const UserMissionElement& mission);
};

class MissionPopup : public PopupWindowBase {
  PARTS(Text, totalAchievement, updateWarning, updateWarning2, premiumWarning, message)
  PARTS(List, missionGroupTabView, missionElementView)
  PARTS(OrbelButton, receiveAllButton, shopButton)
  void Created() override;
  void ShowRecord() override;
  void PopupWillOpen() override { Run(ShowTab()); }

 public:
  // Opens on this group, or on the one with the smallest id. Does not open when the missions cannot be loaded.
  Task<bool> Fill(int missionGroupId);

 private:
  void Refresh(bool fromStart);
  void ShowTabs();
  Task<> ShowTab();
  void ShowMissions(bool fromStart);
  void SwitchTo(int missionGroupId);
  Task<> Unlock(int shopId);
  Task<> ReceiveRewards(std::vector<int> missionIds);
  int _group = 0;
  ShownDay _day;
};
