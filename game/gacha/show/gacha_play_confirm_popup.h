// The question before a draw, or why there can be none. Its answer is the way that the player takes.
#pragma once
#include "game/gacha/gacha_records.h"
#include "game/gui/popup_manager.h"

enum class GachaWay {
  Draw,
  Shop,        // for gems
  SellCards,   // for room, or for want of a ticket
  MoreFrames,  // for room
};

// How a draw stands with what the player has now.
struct GachaCheck {
  explicit GachaCheck(const GachaProductModel& product);
  std::int64_t Before = 0, After = 0;
  bool LacksCost = false, IsFull = false;
  const GachaProductModel& Product;

  bool LacksGems() const { return LacksCost && Product.TakesGems(); }
  bool Asks() const;  // else it tells: the draw is free, or something is in its way
  std::string Title() const;
  std::string Message() const;
  // What the gold button does; nothing: it closes.
  std::optional<GachaWay> Way() const;
};

class GachaPlayConfirmPopup : public PopupWindowBase {
  PARTS(Text, title, confirmMainText, confirmWarningText, consumeValueText, haveBeforeAndAfterText, errorText)
  PARTS(Node, confirm, playButtons, overflowButtons)
  PARTS(Image, consumeSprite, haveSprite)
  PARTS(OrbelButton, playButton, overflowCloseButton, overflowSellButton, overflowExtendButton)

 public:
  using Answer = GachaWay;
  void Fill(int gachaId, GachaProductModel product);

 private:
  void Decide(const GachaProductModel& product);
};
