// The base of windows that are only for members of a guild, or only for players without one. They close when the player
// joins or leaves a guild.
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
