#include "game/pvp/show/room_id_popup.h"

#include "engine/device/device.h"
#include "engine/draw/window.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/notify_tween.h"
#include "game/gui/popup_samples.h"
#include "game/gui/rewarded_ad_popup.h"

void RoomIdPopup::Created() {
  Options.KeepsDisplay = true;  // under dialogs
  Options.TapCloses = false;
  getRoomIdButton.OnClick([this] { return GetRoom(); });
  connectButton.OnClick([this] { return Connect(); });
  closeButton.OnClick([this] { Discard(); });
  constexpr const char* copied = "ルーム番号をコピーしました";
  copyButton.OnClick([this] {
    if (Window* window = App::Current().GetWindow()) window->SetClipboard(roomId.Get());
    return Notify(copied);
  });
  shareButton.OnClick([this] {
    App::Get<Gallery>().Share(roomId.Get(), {});
    return Notify(copied);
  });
  copyButton.Enable(false);
  shareButton.Enable(false);
  connectButton.Enable(false);  // until there is a room number
  roomIdInput.Changed.Listen(this, [this](const std::string& typed) { connectButton.Enable(_made || !typed.empty()); });
}

// Deletes the player's own room, so that no other player waits in it.
void RoomIdPopup::Discard() {
  if (_made) App::Get<PopupManager>().Run(DeleteRoom(_made->RoomId));
  Close();
}

// Enters the room whose number was typed, or creates one.
Task<> RoomIdPopup::GetRoom() {
  const std::string typed = roomIdInput.Get();
  auto found = co_await Busy(::GetRoom(typed));
  if (!found) co_return;
  if (!typed.empty()) co_return Reply(std::move(*found));
  roomId.Set(found->DisplayRoomId);
  _made = std::move(found);
  getRoomIdButton.Enable(false);
  copyButton.Enable();
  shareButton.Enable();
  connectButton.Enable();
}

// Looks for the room before the advertisement. When both players have created a room, they meet in the one whose number
// was typed first.
Task<> RoomIdPopup::Connect() {
  const std::string typed = roomIdInput.Get();
  if (!_made && typed.empty()) co_return;
  const auto room = typed.empty() ? _made : co_await Busy(::GetRoom(typed, _made ? _made->RoomId : ""));
  if (!room) co_return;
  const bool isOwn = _made && _made->RoomId == room->RoomId, hasWatched = co_await ShowAdMove();
  if (hasWatched && co_await Busy(CmWatched())) {
    if (_made && !isOwn) App::Get<PopupManager>().Run(DeleteRoom(_made->RoomId));
    co_return Reply(*room);
  }
  if (!isOwn) App::Get<PopupManager>().Run(DeleteRoom(room->RoomId));  // frees the place for another player
  if (!hasWatched) co_await Tell("動画広告エラー", "動画広告が再生できませんでした");
}

extern constexpr PopupSamples RoomIdSamples = {PlayerSample<RoomIdPopup>};
