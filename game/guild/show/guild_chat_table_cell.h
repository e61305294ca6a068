// One row of the guild's chat. Each kind has a layout of its own, and shows what that has a place for.
#pragma once
#include "engine/ui/image.h"
#include "game/gui/orbel_button.h"
#include "game/guild/guild_chat_model.h"

class GuildChatTableCell : public Node {
  OPTIONAL_PARTS(Image, icon, reliefCharacterIcon)
  OPTIONAL_PARTS(Text, nameText, messageText, sentDateText, reliefCharacterNameText, reliefMissionNameText)
  OPTIONAL_PARTS(Node, reliefedImage, calls, isOver)  // whether the call for help still stands

 public:
  OPTIONAL_PARTS(OrbelButton, reliefButton)
  void Setup(const GuildChatModel& chat);

  static std::string LayoutOf(const GuildChatModel& chat);
  static float HeightOf(const GuildChatModel& chat);

 private:
  void ShowRelief(const GuildChatModel& chat);
};
