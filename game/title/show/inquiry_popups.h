// Popups for an inquiry: its kind, the form, the confirmation and the thanks.
#pragma once
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/list.h"
#include "game/gui/popup_manager.h"
#include "game/title/inquiry.h"

class InquiryMenuPopup : public PopupWindowBase {
  PARTS(Text, disclaimer)
  PARTS(OrbelButton, faqButton)
  PARTS(Many<OrbelButton>, typeButtons)
  void Created() override;
};

// The player and the device, as the mail will name them.
class InquiryBackBoard : public Node {
  PARTS(Text, userId, playerName, osType, deviceType, osVersion, appVersion)

 public:
  void Fill(const UserBasicContext& context);
};

class InquiryPopup : public PopupWindowBase {
  PARTS(Text, inquiryType)
  PARTS(InputField, mailInput, confirmMailInput, detailInput)
  PARTS(Node, inquiryCategory, timeOccasion)
  PARTS(Dropdown, categoryDropDown)
  PARTS(OrbelButton, timeButton, nextButton)
  PARTS(InquiryBackBoard, backBoard)

 public:
  void Fill(InquiryType type);

 private:
  Task<> PickTime();
  Task<> Check();
  InquiryType _type = InquiryType::NormalInquiry;
};

class InquiryConfirmPopup : public PopupWindowBase {
  PARTS(Text, inquiryType, mail, category, time, detail)
  PARTS(ScrollView, scroll)
  PARTS(OrbelButton, nextButton)
  PARTS(InquiryBackBoard, backBoard)

 public:
  void Fill(InquiryType type, UserInquiryContext inquiry);

 private:
  Task<> SendLetter(UserBasicContext context, UserInquiryContext inquiry);
};

class InquiryThankYouPopup : public PopupWindowBase {
  PARTS(Text, detail)
  PARTS(OrbelButton, contactButton)
  void Created() override;

 public:
  using Answer = bool;  // true: the player wants to write another one
};

// Picks a day, an hour and a minute on three wheels. The close button answers "未選択"; Escape gives no answer.
class WheelItem : public Text {};
class PickerPopup : public PopupWindowBase {
  PARTS(List, dayWheel, hourWheel, minuteWheel)
  PARTS(OrbelButton, setButton)
  void Created() override;
  void Dismiss() override { Close(); }
  Task<> ShowToday();

 public:
  using Answer = std::string;
};
