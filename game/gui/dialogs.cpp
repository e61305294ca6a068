#include "game/gui/dialogs.h"

#include "game/gui/popup_samples.h"

void MessagePopup::Fill(std::string titleText, std::string messageText, std::string button) {
  title.Set(std::move(titleText));
  message.Set(std::move(messageText));
  closeButton.SetText(std::move(button));
}

void MessagePopup::Fill(std::string titleText, MarkedText messageText, std::string button) {
  Fill(std::move(titleText), std::string(), std::move(button));
  message.Set(messageText);
}

void ConfirmPopup::Created() {
  Options.TapCloses = false;
  okButton.OnClick([this] { Reply(true); });
}

void ConfirmPopup::Fill(std::string titleText, std::string messageText, std::string ok, std::string cancel) {
  title.Set(std::move(titleText));
  message.Set(std::move(messageText));
  okButton.SetText(std::move(ok));
  closeButton.SetText(std::move(cancel));
}

Task<> Tell(std::string title, std::string message, std::string button) {
  co_await Open<MessagePopup>(std::move(title), std::move(message), std::move(button));
}

Task<> Tell(std::string title, MarkedText message, std::string button) {
  co_await Open<MessagePopup>(std::move(title), std::move(message), std::move(button));
}

Task<bool> Ask(std::string title, std::string message, std::string ok, std::string cancel) {
  const auto answer =
      co_await Open<ConfirmPopup>(std::move(title), std::move(message), std::move(ok), std::move(cancel));
  co_return answer.value_or(false);
}

extern constexpr PopupSamples DialogsSamples = {
    {"MessagePopup", [](PopupManager& by) { by.Run(Tell("お知らせ", "プレゼントが届きました。")); }},
    {"ConfirmPopup", [](PopupManager& by) { by.Run(Ask("確認", "この内容でよろしいですか？", "決定")); }}};
