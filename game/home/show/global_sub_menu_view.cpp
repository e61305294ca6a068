#include "game/home/show/global_sub_menu_view.h"

#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/open_url_utils.h"
#include "game/player/show/information_popup.h"
#include "game/player/show/user_config_popup.h"
#include "game/title/show/account_popups.h"
#include "game/title/show/download_view.h"
#include "game/title/show/inquiry_popups.h"
#include "game/title/show/transfer_popups.h"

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
