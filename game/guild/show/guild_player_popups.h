// Finding players for the guild, and inviting them.
#pragma once
#include "engine/ui/input_field.h"
#include "engine/ui/list.h"
#include "engine/ui/toggle.h"
#include "game/guild/show/guild_cells.h"
#include "game/guild/show/guild_popup.h"

class GuildPlayerSearchPopup : public GuildPopup {
  PARTS(InputField, nameField)  // the player's id
  PARTS(Choice, levelRadioButton, joinedRadioButton)
  PARTS(OrbelButton, searchButton)

 protected:
  void Created() override;

 private:
  Task<> Search();
};

class GuildSearchPlayerResultPopup : public GuildPopup {
  PARTS(List, list)
  PARTS(Text, message)

 public:
  void Fill(UserCaches users);

 private:
  Task<> SendInvite(std::string userCd);
};
