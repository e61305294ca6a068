// The present box, what was received from it before, and the question and the answer when presents are received.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/popup_manager.h"
#include "game/rewards/present_manager.h"
#include "game/rewards/reward_icon.h"

class PresentCell : public Node {
  PARTS(RewardIcon, icon)
  PARTS(Text, nameAndAmount, message, presentDate, receivableDate, receivedDate)

 public:
  PARTS(OrbelButton, receiveButton)
  void Fill(const PresentModel& present);

 private:
  bool TakesTouch() const override { return true; }
  void Released(const Touch& touch, bool tapped) override;
  std::string _longMessage;  // a tap shows the whole of it
};

class PresentBoxPopup : public PopupWindowBase {
  PARTS(List, list)
  PARTS(Text, message, count)
  PARTS(OrbelButton, sortButton, filterButton, historyButton, bulkReceiveButton)

 public:
  static constexpr int BulkReceiveMaxCount = 100;

 private:
  void Created() override;
  void PopupWillOpen() override;
  void ShowPresents(bool fromStart);
  void Reload();
  Task<> LoadMorePresents();
  Task<> BulkReceive();
  Task<> Receive(Presents presents);

  Presents _presents;
  ListFilter _filter = ListFilter::All;
  ListOrder _order = ListOrder::Desc;
  bool _isComplete = false;  // there are no further ones
  Only _loading;
};

class PresentBoxHistoryPopup : public PopupWindowBase {
  PARTS(List, list)
  PARTS(Text, message)
  void Created() override;
  void OnOpen() override;
  Task<> LoadMorePresents();

  Presents _presents;
  bool _isComplete = false;
  Only _loading;
};

class PresentReceiveCell : public Node {
 public:
  PARTS(RewardIcon, icon)
  PARTS(Text, name, amount)
};

// A title, a sentence and some contents.
class PresentBoxReceiveResultPopup : public PopupWindowBase {
  PARTS(Text, title, description)
  PARTS(List, list)

 public:
  void Fill(std::string titleText, std::string descriptionText, Contents contents);
};

// The answer is true to receive them all.
class PresentBoxBulkReceiveConfirmPopup : public PresentBoxReceiveResultPopup {
  PARTS(OrbelButton, okButton)
  void Created() override;

 public:
  using Answer = bool;
};
