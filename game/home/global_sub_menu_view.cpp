#include "game/home/global_sub_menu_view.h"

#include "game/core/open_url_utils.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/player/information_popup.h"
#include "game/player/user_config_popup.h"
#include "game/title/account_popups.h"
#include "game/title/download_view.h"
#include "game/title/inquiry_popups.h"
#include "game/title/transfer_popups.h"

namespace {

Task<> AskForTitle() {
  if (co_await Ask("タイトルへ", "タイトルに戻ります\nよろしいですか？")) ReturnToTitle();
}

}  // namespace

void GlobalSubMenuView::Created() {
  using enum SettingEnums::UserUrlSettingType;
  const std::pair<OrbelButton&, SettingEnums::UserUrlSettingType> links[] = {
      {siteButton, OFFICIAL_PAGE}, {twitterButton, TWITTER}, {youtubeButton, YOUTUBE}};
  for (const auto& [button, link] : links) button.OnClick([link] { OpenUrlUtils::OpenURL(link); });
  helpButton.OnClick([] { return Open<InformationPopup>("ヘルプ", "help"); });
  homeButton.OnClick([] { ReturnTo(SceneNames::Mypage); });
  profileButton.OnClick([] { Go(SceneNames::Profile); });
  dataTransferButton.OnClick([] { return Open<DataTransferSelectPopup>(false); });
  supportButton.OnClick([] { return Open<InquiryMenuPopup>(); });
  settingButton.OnClick([] { return Open<UserConfigPopup>(); });
  privacyButton.OnClick(
      [] { return Open<PrivacyPolicyPopup>(PrivacyPolicyPopup::TermOfService, std::function<void(int)>()); });
  batchDownloadButton.OnClick([] { return OpenAssetDownloadPopup(); });
  titleButton.OnClick([] { return AskForTitle(); });
}
