#include "game/gui/record_view.h"

#include <utility>

#include "engine/scene/touch_router.h"
#include "game/core/record_changes.h"

// Waits while a finger is down, so that nothing changes under it.
void RecordView::LateFrame() {
  const bool isNew = _shown < 0;
  if (!isNew && App::Get<TouchRouter>().IsTouched()) return;
  const int changes = App::Get<RecordChanges>().Count;
  if (std::exchange(_shown, changes) != changes) ShowRecord();
}
