// The player's friends, the requests in both directions, and the search for new friends: four tabs with a list each.
// The favourite cards of the first rows stand in the street above.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/bar_button.h"
#include "game/gui/count_badge.h"
#include "game/gui/fighter_view.h"
#include "game/gui/page_tab.h"
#include "game/gui/scene_view.h"
#include "game/icons/character_icon.h"
#include "game/social/friend_models.h"

class FriendCell : public Node {
  PARTS(CharacterIcon, icon)
  PARTS(Text, nameLabel, levelLabel, lastLoginLabel)
  PARTS(Node, isNew)

 public:
  PARTS(OrbelButton, row, friendKickButton, applyingCancelButton, pendingApproveButton, pendingRejectButton,
        friendRequestButton)
  void Fill(const FriendModel& other, bool isNewFriend);
};

// A doll in the street. It hops when tapped.
class Stroller : public OrbelButton {
  PARTS(FighterView, doll)

 public:
  void Stand(int appearance, bool mirrored);
  void Hop();

 private:
  Task<> Jump();
  TaskSlot _jump;
  int _appearance = 0;
};

class FriendView : public BaseSceneView {
  PARTS(PageTab, friendTabButton, applyingTabButton, pendingTabButton, searchTabButton)
  PARTS(Node, friendTabIsNew, friendMedalFrame, friendCountFrame, applyingCountFrame, pendingCountFrame)
  PARTS(Text, friendMedalCountLabel, friendCountLabel, friendMaxLabel, applyingCountLabel, pendingCountLabel, message)
  PARTS(CountBadge, pendingTabBadge)
  PARTS(BarButton, autoApprovalButton, sortButton, orderButton, searchButton, searchReloadButton)
  PARTS(List, friendList, applyingList, pendingList, searchList)
  PARTS(Many<Stroller>, strollers)

 public:
  Task<> Initialize() override;

 protected:
  void FirstShown() override { Run(Load()); }
  void Shown() override { Run(LookAgain()); }
  void ShowRecord() override { ShowList(Reader::Keep); }

 private:
  enum Mode { Approved, Applying, Pending, Search };
  struct Tab;
  Tab TabOf(Mode mode);

  Task<> Load();
  Task<> LookAgain();
  Task<> TellNews();
  void Open(Mode mode);
  void ShowList(Reader from);
  void ShowCounts();
  void ShowStreet();
  void SetSort(int sort);
  void FillRow(FriendCell& cell, const FriendModel& other, Mode mode);

  Task<> Remove(std::string userCd);
  Task<> Cancel(std::string userCd, std::string name);
  Task<> Approve(std::string userCd);
  Task<> Reject(std::string userCd);
  Task<> Request(std::string userCd, std::string name);
  void TellFriendship(std::string_view name);
  Task<> SearchById();
  Task<> ReloadSearch();

  Mode _mode = Approved;
  std::vector<FriendModel> _rows;  // as sorted, of the tab that is open
  std::vector<std::string> _newFriendUserCds;
  std::string _trouble;  // shown in place of the list while it is loading or after the call has failed
};
