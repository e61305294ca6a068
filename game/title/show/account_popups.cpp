#include "game/title/show/account_popups.h"

#include "engine/base/files.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"

namespace {

struct LegalText {
  const char* Label;
  const char* File;
  const char* Tab;  // a shorter label, for the tab
};
constexpr LegalText Texts[] = {{"利用規約", "terms.txt", "利用規約"},
                               {"プライバシーポリシー", "privacy.txt", "プライバシーポリシー"},
                               {"資金決済法に基づく表示", "payment.txt", "資金決済法"},
                               {"購入・決済特定商法取引法に基づく表示", "commerce.txt", "特定商取引法"}};

}  // namespace

void UserDataCreationPopup::Created() {
  Options.TapCloses = Options.AnimatesClosing = false;
  newGameButton.OnClick([this] { Reply(Choice::NewGame); });
  continueButton.OnClick([this] { Reply(Choice::Continue); });
}

void AgreementServicePopup::Created() {
  Options.TapCloses = Options.AnimatesOpening = false;
  privacyPolicyButton.OnClick([this] { Read(PrivacyPolicyPopup::PrivacyPolicy); });
  agreementServiceButton.OnClick([this] { Read(PrivacyPolicyPopup::TermOfService); });
  startButton.OnClick([this] { return StartGame(); });
  startButton.Style("secondary");
  privacyChecked.Hide();
  termsChecked.Hide();
}

void AgreementServicePopup::OnOpen() { Run(ShowWhole(*this)); }

bool AgreementServicePopup::HasSeenAll() const { return privacyChecked.IsShown() && termsChecked.IsShown(); }

Task<> AgreementServicePopup::StartGame() {
  if (!HasSeenAll()) co_return co_await Tell("利用規約", "プライバシーポリシー及び、\n利用規約を確認してください");
  Reply(true);
}

void AgreementServicePopup::Read(int text) {
  auto& popups = App::Get<PopupManager>();
  popups.Run(popups.Open<PrivacyPolicyPopup>(text, std::function([self = Ref(*this)](int shown) {
                                               if (self) self->MarkSeen(shown);
                                             })));
}

void AgreementServicePopup::MarkSeen(int text) {
  if (text == PrivacyPolicyPopup::PrivacyPolicy) privacyChecked.Show();
  if (text == PrivacyPolicyPopup::TermOfService) termsChecked.Show();
  if (HasSeenAll()) startButton.Style("primary");
}

void PrivacyPolicyPopup::Fill(int text, std::function<void(int)> onShown) {
  _onShown = std::move(onShown);
  std::vector<std::string> labels;
  for (const LegalText& one : Texts) labels.emplace_back(one.Tab);
  tabView.SetTexts(labels);
  tabView.Index = std::max(text, 0);
  tabView.Index.Listen(this, [this](int index) { ShowText(index); });
}

void PrivacyPolicyPopup::ShowText(int text) {
  const LegalText& shown = Texts[std::size_t(text)];
  title.Set(shown.Label);
  description.Set(ReadFile(ContentFolder() / "texts" / shown.File).value_or(""));
  scroll.MoveTo(0);
  if (_onShown) _onShown(text);
}

extern constexpr PopupSamples AccountSamples = {Sample<UserDataCreationPopup>,
                                                Sample<AgreementServicePopup>,
                                                {"PrivacyPolicyPopup", [](PopupManager& by) {
                                                   by.Run(by.Open<PrivacyPolicyPopup>(0, std::function<void(int)>()));
                                                 }}};
