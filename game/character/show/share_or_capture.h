// The picture of a card that the player has collected, to keep or to show to others.
#pragma once
#include "engine/ui/image.h"
#include "game/gui/popup_manager.h"

class ShareOrCapture : public PopupWindowBase {
  PARTS(Image, picture)
  PARTS(OrbelButton, captureButton, shareButton)

 public:
  // The address of the card's picture, its size, and what the file is called.
  void Fill(std::string address, Point size, std::string name);
};

// A card of the player's collection.
Task<> ShowToShare(int characterCardId);
Task<> ShowSceneToShare(int secretCardId);
