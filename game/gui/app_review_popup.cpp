#include "game/gui/app_review_popup.h"

#include "game/core/preference.h"
#include "game/core/settings.h"
#include "game/gui/open_url_utils.h"
#include "game/gui/popup_samples.h"

void AppReviewPopup::Created() {
  reviewButton.OnClick([] { OpenUrlUtils::OpenURL(Settings().ApplicationStoreURL(), false); });
}

void AppReviewWindow::Open(int version) {
  const Preference<int> asked("appReviewVersionCheckKey");
  if (asked.IsSet()) return;
  asked.Set(version);
  auto& popups = App::Get<PopupManager>();
  popups.Run(popups.Open<AppReviewPopup>());
}

extern constexpr PopupSamples AppReviewSamples = {Sample<AppReviewPopup>};
