// Finding players for the guild, and inviting them.
#pragma once
#include "engine/ui/input_field.h"
#include "engine/ui/list.h"
#include "engine/ui/toggle.h"
#include "game/gui/popup_manager.h"
#include "game/guild/guild_cells.h"

class GuildPlayerSearchPopup : public PopupWindowBase {
  PARTS(InputField, nameField)  // the player's id
  PARTS(Choice, levelRadioButton, joinedRadioButton)
  PARTS(OrbelButton, searchButton)

 protected:
  void Created() override;

 private:
  Task<> Search();
};

class GuildSearchPlayerResultPopup : public PopupWindowBase {
  PARTS(List, list)
  PARTS(Text, message)

 public:
  void Fill(UserCaches users);

 private:
  Task<> SendInvite(std::string userCd);
};
