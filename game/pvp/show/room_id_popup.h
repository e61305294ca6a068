// Opens a room for two friends: one player makes it and tells its number, the other one types the number.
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
  std::optional<PvpMatchingResponse> _made;  // by this player
};
