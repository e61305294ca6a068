// One row of the guild's chat. Each kind of message has a layout of its own with some of these parts.
#pragma once
#include "engine/ui/image.h"
#include "game/gui/orbel_button.h"
#include "game/guild/guild_chat_model.h"

class GuildChatTableCell : public Node {
  OPTIONAL_PARTS(Image, icon, reliefCharacterIcon)
  OPTIONAL_PARTS(Text, nameText, messageText, sentDateText, reliefCharacterNameText, reliefMissionNameText)
  OPTIONAL_PARTS(Node, reliefedImage, calls, isOver)  // calls: the call for help is open

 public:
  OPTIONAL_PARTS(OrbelButton, reliefButton)
  void Setup(const GuildChatModel& chat);

  static std::string LayoutOf(const GuildChatModel& chat);
  static float HeightOf(const GuildChatModel& chat);

 private:
  void ShowRelief(const GuildChatModel& chat);
};
