#include "game/gui/text_input_popup.h"

#include "engine/base/format.h"
#include "engine/base/letters.h"
#include "game/gui/dialogs.h"
#include "game/gui/popup_samples.h"

void TextInputPopup::Created() {
  Options.TapCloses = false;
  okButton.OnClick([this] { Accept(); });
  field.Changed.Listen(this, [this](const std::string&) { Count(); });
}

void TextInputPopup::Fill(TextQuestion question) {
  _question = std::move(question);
  title.Set(_question.Title);
  detail.Set(_question.Detail);
  field.Set("lines", _question.Lines ? "1" : "0");
  if (_question.Lines) field.Set("size", "560 132");
  if (_question.IsId) field.Set("id", "1");
  if (_question.Max > 0)
    field.MaxLength = 2 * _question.Max + 20;  // a composition is longer than the text that results from it
  field.Set("hint", _question.Placeholder);
  field.Set(_question.Initial);
  if (_question.MustAnswer) closeButton.Hide();
  Count();
}

void TextInputPopup::Count() {
  const int length = field.Length(), min = _question.Min, max = _question.Max;
  const bool fits = length >= min && (max == 0 || length <= max);
  textLength.Set(max == 0  ? (fits ? "" : Format("{0}文字以上", min))
                 : min > 0 ? Format("{0} / {1}〜{2}", length, min, max)
                           : Format("{0} / {1}", length, max));
  textLength.Set("color", fits ? "#7a6d86" : "#d8432f");
}

std::string TextInputPopup::Fault() const {
  const int length = field.Length(), min = _question.Min, max = _question.Max;
  const bool isBlank = !_question.MayBeEmpty && IsBlank(field.Get());
  if (min > 0 && max > 0) {
    if (!isBlank && length >= min && length <= max) return "";
    return _question.Refusal.empty() ? Format("{0}〜{1}文字で入力してください", min, max) : _question.Refusal;
  }
  if (max > 0 && length > max) return Format("{0}文字以内で入力してください", max);
  if (length < min) return Format("{0}以上文字で入力してください", min);
  return isBlank ? "文字を入力してください" : "";
}

void TextInputPopup::Accept() {
  const std::string fault = Fault();
  if (fault.empty()) return Reply(field.Get());
  auto& popups = App::Get<PopupManager>();
  popups.Run(Tell("入力エラー", fault));
}

extern constexpr PopupSamples TextInputSamples = {
    {"TextInputPopup", [](PopupManager& by) {
       by.Run(by.Open<TextInputPopup>(TextQuestion{.Title = "プレイヤー名",
                                                   .Detail = "全角10文字以内で入力してください",
                                                   .Initial = "ホシ",
                                                   .Min = 1,
                                                   .Max = 10}));
     }}};
