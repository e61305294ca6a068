// The popups of the present box: the presents, the history, and the confirmation and the result of receiving them.
#pragma once
#include "engine/ui/list.h"
#include "game/core/calendar.h"
#include "game/gui/pages.h"
#include "game/gui/popup_manager.h"
#include "game/icons/contentable_icon.h"
#include "game/rewards/present_manager.h"

class PresentCell : public Node {
  PARTS(ContentableIcon, icon)
  PARTS(Text, nameAndAmount, message, presentDate, receivableDate, receivedDate)

 public:
  PARTS(OrbelButton, receiveButton)
  void Fill(const PresentModel& present);

 private:
  bool TakesTouch() const override { return true; }
  void Released(const Touch& touch, bool tapped) override;
  std::string _longMessage;  // shown whole after a tap
};

inline constexpr const char* NoPresents = "表示するプレゼントはありません";

class PresentBoxPopup : public PopupWindowBase {
  PARTS(List, list)
  PARTS(Text, message, count)
  PARTS(OrbelButton, sortButton, filterButton, historyButton, bulkReceiveButton)

 public:
  static constexpr int BulkReceiveMaxCount = 100;

 private:
  void Created() override;
  void ShowRecord() override;
  void PopupWillOpen() override;
  void ShowPresents(Reader from);
  void Reload();
  Task<> BulkReceive();
  Task<> Receive(Presents presents);

  Pages<std::shared_ptr<PresentModel>> _presents{*this, list, message, NoPresents};
  ListFilter _filter = ListFilter::All;
  ListOrder _order = ListOrder::Desc;
  ShownDay _day;
};

class PresentBoxHistoryPopup : public PopupWindowBase {
  PARTS(List, list)
  PARTS(Text, message)
  void Created() override;
  void OnOpen() override;

  Pages<std::shared_ptr<PresentModel>> _presents{*this, list, message, NoPresents};
};

class PresentReceiveCell : public Node {
 public:
  PARTS(ContentableIcon, icon)
  PARTS(Text, name, amount)
  void Fill(const ContentContextModel& content);
};

// A title, a sentence and a list of contents.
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
