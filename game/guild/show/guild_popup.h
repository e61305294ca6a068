// A window for the members of a guild, or for those who have none. It closes when others let the player in, or out.
#pragma once
#include "game/gui/popup_manager.h"
#include "game/guild/guild_manager.h"

class GuildPopup : public PopupWindowBase {
 protected:
  void ShowRecord() override {
    const bool isIn = App::Get<GuildManager>().MyGuild().has_value();
    if (std::exchange(_wasIn, isIn).value_or(isIn) != isIn) Close();
  }

 private:
  std::optional<bool> _wasIn;
};
