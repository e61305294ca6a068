#include "game/title/title_menu_popup.h"

#include "game/core/handover.h"
#include "game/core/open_url_utils.h"
#include "game/gui/dialogs.h"
#include "game/title/download_view.h"
#include "game/title/inquiry_popups.h"
#include "game/title/transfer_popups.h"

namespace {

Task<> AskForCacheClear() {
  if (co_await Ask("キャッシュクリア", "キャッシュをクリアします。\nよろしいですか？", "確認", "閉じる")) {
    co_await ClearCache();
  }
}

}  // namespace

void TitleMenuPopup::Created() {
  cacheClearButton.OnClick([] { return AskForCacheClear(); });
  allDownLoadButton.OnClick([this] { return DownloadAll(); });
  dataTransferButton.OnClick([] { return Open<DataTransferSelectPopup>(true); });
  contactButton.OnClick([] { return Open<InquiryMenuPopup>(); });
  officialSiteButton.OnClick([] { OpenUrlUtils::OpenURL(SettingEnums::UserUrlSettingType::OFFICIAL_PAGE); });
}

// Nobody has logged in yet, so it ends where it began.
Task<> TitleMenuPopup::DownloadAll() {
  if (!co_await OpenAssetDownloadPopup(true)) co_return;
  DownloadTransition.Set(SceneNames::Top);
  CloseImmediately();
}
