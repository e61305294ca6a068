#include "game/gui/record_view.h"

#include <utility>

#include "engine/scene/touch_router.h"
#include "game/core/record_changes.h"

// Nothing is made anew under a finger: what it holds or drags stays until it has left.
void RecordView::LateFrame() {
  const bool isNew = _shown < 0;
  if (!isNew && App::Get<TouchRouter>().IsTouched()) return;
  const int changes = App::Get<RecordChanges>().Count;
  if (std::exchange(_shown, changes) != changes) ShowRecord();
}
