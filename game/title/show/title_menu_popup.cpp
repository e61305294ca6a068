#include "game/title/show/title_menu_popup.h"

#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/open_url_utils.h"
#include "game/gui/popup_samples.h"
#include "game/net/login.h"
#include "game/title/show/download_view.h"
#include "game/title/show/inquiry_popups.h"
#include "game/title/show/transfer_popups.h"

namespace {

Task<> AskForCacheClear() {
  if (co_await Ask("キャッシュクリア", "キャッシュをクリアします。\nよろしいですか？", "確認", "閉じる")) {
    co_await ClearCache();
  }
}

// Returns to the account that was set aside when the server or this device had lost its data.
Task<> TakeBackEarlier() {
  if (!co_await Ask("以前のデータ",
                    "以前この端末で遊んでいたデータに切り替えます。\n今のデータにも、同じ方法で戻ることができます。"))
    co_return;
  App::Get<AuthManager>().TakeBackEarlier();
  ReturnToTitle();
}

}  // namespace

void TitleMenuPopup::Created() {
  cacheClearButton.OnClick([] { return AskForCacheClear(); });
  allDownLoadButton.OnClick([this] { return DownloadAll(); });
  dataTransferButton.OnClick([] { return Open<DataTransferSelectPopup>(true); });
  contactButton.OnClick([] { return Open<InquiryMenuPopup>(); });
  earlierButton.Show(!App::Get<AuthManager>().Store().IdsAside().empty());
  earlierButton.OnClick([] { return TakeBackEarlier(); });
  officialSiteButton.OnClick([] { OpenUrlUtils::OpenURL(SettingEnums::UserUrlSettingType::OFFICIAL_PAGE); });
}

// There is no login yet, so the download leads back to the title.
Task<> TitleMenuPopup::DownloadAll() {
  if (co_await OpenAssetDownloadPopup(SceneNames::Top)) CloseImmediately();
}

extern constexpr PopupSamples TitleMenuSamples = {Sample<TitleMenuPopup>};
