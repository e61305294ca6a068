#include "game/player/show/guild_button_mask.h"

#include "game/gui/dialogs.h"
#include "game/master/consts.h"
#include "game/player/user_manager.h"

void GuildButtonMask::SetActiveMask() {
  const ConstStringModel* opening = ConstStringMap.Find("guild");
  const int level = ConstOr("guild_open_level", 0);
  Show(!CanGuildLiberate() || App::Get<UserManager>().GetUser().Level() < level);
  if (CanGuildLiberate())
    text.Set(Format("レベル{0}\nで解放", level));
  else
    text.Set(opening && !opening->Value.empty() ? ConvertToDayAndTime(opening->Value) + "\n解放予定" : "Coming soon");
}

// Shows the text in a dialog, too: on the mask it is small.
void GuildButtonMask::Released(const Touch&, bool tapped) {
  if (!tapped) return;
  std::string words = text.Get();
  std::erase(words, '\n');
  auto& popups = App::Get<PopupManager>();
  popups.Run(Tell("同盟", words));
}
