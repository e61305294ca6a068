// The room of an exhibition match: one player creates it and tells its number, and the other one types that in.
#pragma once
#include "engine/ui/input_field.h"
#include "game/gui/popup_manager.h"
#include "game/pvp/exhibition_calls.h"

class RoomIdPopup : public PopupWindowBase {
  PARTS(InputField, roomIdInput)
  PARTS(Text, roomId)
  PARTS(OrbelButton, connectButton, getRoomIdButton, copyButton, shareButton)

 public:
  using Answer = PvpMatchingResponse;  // the room to enter

 protected:
  void Created() override;

 private:
  Task<> GetRoom();
  Task<> Connect();
  void Discard();
  std::optional<PvpMatchingResponse> _made;  // the room that this player has created
};
