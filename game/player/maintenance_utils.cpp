#include "game/player/maintenance_utils.h"

#include "game/core/errors.h"
#include "game/gui/dialogs.h"
#include "game/player/user_manager.h"

bool CheckMaintenanceIfNeeded(PartialMaintenanceType type) {
  constexpr const char* names[] = {"", "バトル", "クエスト", "ガチャ", "ショップ"};
  if (type == PartialMaintenanceType::None || !App::Get<UserManager>().IsPartiallyOnMaintenance(type)) return true;
  const ErrorText text = PartialMaintenanceText(names[int(type)]);
  auto& popups = App::Get<PopupManager>();
  popups.Run(Tell(text.Title, text.Message));
  return false;
}
