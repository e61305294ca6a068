// Asks before a draw, or tells why it is not possible. The answer is what to do next.
#pragma once
#include "game/gacha/gacha_records.h"
#include "game/gui/popup_manager.h"

enum class GachaWay {
  Draw,
  Shop,        // buy gems
  SellCards,   // the card box is full, or a ticket is missing
  MoreFrames,  // the card box is full
};

// Checks whether the player can pay for a draw and has room for the cards.
struct GachaCheck {
  explicit GachaCheck(const GachaProductModel& product);
  std::int64_t Before = 0, After = 0;
  bool LacksCost = false, IsFull = false;
  const GachaProductModel& Product;

  bool LacksGems() const { return LacksCost && Product.TakesGems(); }
  bool Asks() const;  // with the costs; false: only a message is shown, for a free draw or an error
  std::string Title() const;
  std::string Message() const;
  // The answer of the golden button. Null: it only closes the popup.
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
