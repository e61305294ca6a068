#include "game/title/show/inquiry_popups.h"

#include "engine/base/format.h"
#include "game/core/preference.h"
#include "game/core/server_timer.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"
#include "game/player/show/information_popup.h"
#include "game/title/title_manager.h"

namespace {

constexpr int Days = 15, RowLength = 52;

// Both values are forgotten when the program ends.
const Preference<int>& LastCategory() {
  static const Preference<int> last("inquiryCategory", ForgetAtStart);
  return last;
}
const Preference<std::string>& LastTime() {
  static const Preference<std::string> last("datePicker_inquiry_index", ForgetAtStart);
  return last;
}
// What was typed, until it is sent: a key or a tap closes the form quickly.
struct Draft {
  std::string Mail, ConfirmMail, Detail;
};

// Closes all popups of the inquiry and thanks. From there the player can start another one.
Task<> ThankForInquiry() {
  App::Get<Draft>() = {};
  App::Get<PopupManager>().CloseAndDestroyAllPopup();
  if ((co_await Open<InquiryThankYouPopup>()).value_or(false)) co_await Open<InquiryMenuPopup>();
}

}  // namespace

void InquiryMenuPopup::Created() {
  Options.KeepsDisplay = true;
  disclaimer.Set(
      "-お問い合わせ内容や状況により、お時間をいただく場合がございます。予めご了承ください。\n"
      "-お問い合わせ内容や状況により、回答を控えさせていただく場合もございます。\n"
      "-受信を制限されている方は、「@" +
      SupportMailDomain() + "」からのメールを許可してください。\n-お電話でのサポートは行っておりません。");
  faqButton.OnClick([] { return Open<InformationPopup>("FAQ", "faq"); });
  for (int i = 0; i < InquiryTypeCount; ++i) {
    OrbelButton& button = typeButtons[std::size_t(i)];
    button.SetText(KindOf(InquiryType(i)).Title);
    button.OnClick([type = InquiryType(i)] { return Open<InquiryPopup>(type); });
  }
}

void InquiryBackBoard::Fill(const UserBasicContext& context) {
  userId.Set(context.UserId);
  playerName.Set(context.PlayerName);
  osType.Set(context.OsType);
  deviceType.Set(context.DeviceType);
  osVersion.Set(context.OsVersion);
  appVersion.Set(context.AppVersion);
}

void InquiryPopup::Fill(InquiryType type) {
  Options.KeepsDisplay = true;
  Options.TapCloses = false;
  _type = type;
  const InquiryKind& kind = KindOf(type);
  inquiryType.Set(kind.Title);
  inquiryCategory.Show(kind.HasCategory);
  timeOccasion.Show(kind.HasTime);
  categoryDropDown.SetTexts(CategoriesOf(type));
  categoryDropDown.Index = std::min(LastCategory().Get(), int(CategoriesOf(type).size()) - 1);
  categoryDropDown.Index.Listen(this, [](int index) { LastCategory().Set(index); });
  timeButton.SetText(LastTime().Get("日時を選ぶ"));
  timeButton.OnClick([this] { return PickTime(); });
  auto& draft = App::Get<Draft>();
  for (const auto& [field, kept] :
       {std::pair(&mailInput, &draft.Mail), std::pair(&confirmMailInput, &draft.ConfirmMail),
        std::pair(&detailInput, &draft.Detail)}) {
    field->Set(*kept);
    field->Changed.Listen(this, [kept](const std::string& text) { *kept = text; });
  }
  nextButton.OnClick([this] { return Check(); });
  backBoard.Fill(CreateInquiryContext(type));
}

Task<> InquiryPopup::PickTime() {
  const auto time = co_await Open<PickerPopup>();
  if (!time) co_return;
  LastTime().Set(*time);
  timeButton.SetText(*time);
}

Task<> InquiryPopup::Check() {
  for (const auto& fault :
       {ValidateMailAddress(mailInput.Get()), ValidateTwoEmailAddresses(mailInput.Get(), confirmMailInput.Get()),
        ValidateDetailText(detailInput.Get())}) {
    if (fault) co_return co_await Tell("入力エラー", *fault);
  }
  const std::string category = CategoriesOf(_type)[std::size_t(categoryDropDown.Index.Get())];
  co_await Open<InquiryConfirmPopup>(
      _type, UserInquiryContext{mailInput.Get(), category, LastTime().Get("未選択"), detailInput.Get()});
}

void InquiryConfirmPopup::Fill(InquiryType type, UserInquiryContext inquiry) {
  Options.KeepsDisplay = true;
  Options.TapCloses = false;
  const InquiryKind& kind = KindOf(type);
  const UserBasicContext context = CreateInquiryContext(type);
  inquiryType.Set(kind.Title);
  mail.Set(inquiry.MailAddress);
  category.Set(kind.HasCategory ? "お問い合わせ項目:" + inquiry.Category : "");
  time.Set(kind.HasTime ? "発生日時:" + inquiry.TimeDrop : "");
  detail.Set(inquiry.Detail);
  backBoard.Fill(context);
  nextButton.OnClick([this, context, inquiry = std::move(inquiry)] { return SendLetter(context, inquiry); });
}

Task<> InquiryConfirmPopup::SendLetter(UserBasicContext context, UserInquiryContext inquiry) {
  auto& title = App::Get<TitleManager>();
  if (!co_await Busy(title.RequestSendEmail(DefineSubject(context), inquiry.MailAddress, DefineText(context, inquiry))))
    co_return;
  title.Run(ThankForInquiry());
}

void InquiryThankYouPopup::Created() {
  detail.Set(
      "ご入力いただきましたメールアドレス宛に回答を差し上げますので、\n今しばらくお待ち下さい。\n"
      "場合によっては回答にお時間頂く場合や、回答を差し控える場合がございます。\n予めご了承ください。\n\n"
      "メールが届かない場合は、「@" +
      SupportMailDomain() +
      "」からのメールを\n受信できるように受信設定を行っていただいたうえで、再度お問い合わせください。");
  contactButton.OnClick([this] { Reply(true); });
}

// A blank row at both ends, so that the first and the last entry can be scrolled to the middle.
void PickerPopup::Created() {
  const DateTime today = App::Get<ServerTimer>().GetServerTimeNow();
  const auto fill = [](List& wheel, std::vector<std::string> texts) {
    texts.insert(texts.begin(), "");
    texts.push_back("");
    wheel.Show(std::move(texts), [](WheelItem& item, const std::string& text) { item.Set(text); });
  };
  constexpr const char* names[] = {"日", "月", "火", "水", "木", "金", "土"};
  std::vector<std::string> days, hours, minutes;
  for (int i = 0; i < Days; ++i) {
    const DateTime day = today + std::chrono::days(i - Days / 2);
    days.push_back(FormatDate(day, "yyyy/MM/dd") + " " + names[WeekdayOf(day)]);
  }
  for (int i = 0; i < 24; ++i) hours.push_back(Format("{0:00}", i));
  for (int i = 0; i < 60; ++i) minutes.push_back(Format("{0:00}", i));
  fill(dayWheel, days);
  fill(hourWheel, hours);
  fill(minuteWheel, minutes);
  closeButton.OnClick([this] { Reply("未選択"); });
  setButton.OnClick([this, days, hours, minutes] {
    const auto at = [](const List& wheel, const std::vector<std::string>& texts) {
      return texts[std::size_t(std::clamp(wheel.Page(), 0, int(texts.size()) - 1))];
    };
    Reply(at(dayWheel, days) + " " + at(hourWheel, hours) + ":" + at(minuteWheel, minutes));
  });
  Run(ShowToday());
}

// The days have their places after the first frame.
Task<> PickerPopup::ShowToday() {
  co_await Frames(1);
  dayWheel.MoveTo(float(Days / 2 * RowLength));
}

extern constexpr PopupSamples InquirySamples = {
    Sample<InquiryMenuPopup>,
    Sample<InquiryPopup, InquiryType::BugFound>,
    {"InquiryConfirmPopup",
     [](PopupManager& by) {
       by.Run(by.Open<InquiryConfirmPopup>(
           InquiryType::BugFound,
           UserInquiryContext{"tomoshibi@example.com", "バトル", "未選択", "鈴の音が止まりません。"}));
     }},
    Sample<InquiryThankYouPopup>,
    Sample<PickerPopup>};
