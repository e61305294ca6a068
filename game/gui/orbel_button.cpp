#include "game/gui/orbel_button.h"

#include "engine/scene/app.h"
#include "game/assets/sound_manager.h"

void OrbelButton::Click() {
  App::Get<SoundManager>().PlaySe(ClickSe);
  Button::Click();
}
