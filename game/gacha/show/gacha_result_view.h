// The result of a draw: all cards, the player's gems or tickets, and the button to draw again.
#pragma once
#include "game/gacha/show/card_reveal_view.h"
#include "game/gacha/show/gacha_product_button.h"
#include "game/gui/record_view.h"
#include "game/icons/character_icon.h"
#include "game/icons/item_icon.h"

// A drawn card or item. Holding a card opens its details.
class GachaResultIcon : public CharacterIcon {
  PARTS(ItemIcon, item)
  PARTS(Text, itemName)
  PARTS(Node, newMark, shine)

 public:
  void Fill(const GachaResultModel& prize, UserCharacterPtr card);
  Task<> Come();  // moves in from below
  void Sparkle();
  bool IsGreat() const;
};

class GachaResultView : public RecordView {
  PARTS(Node, icons, buttons, gems, freeHolding, ticket)
  PARTS(Text, paidGems, freeGems, ticketName, ticketCount, medals)
  PARTS(Image, ticketImage, rightWing)

 public:
  PARTS(OrbelButton, backButton)
  PARTS(GachaRetryButton, productButton)
  // Starts to load the pictures. Ready() waits for them.
  void Prepare(const GachaPlayResponse& draw);
  Task<> Ready() { return Baked(_ready); }
  Task<> Dealt();  // ends when all cards are dealt
  // `again`: the product of the repeat button. Null hides it.
  void UpdateView(const GachaPlayResponse& draw, const GachaProductModel& drawn,
                  std::optional<GachaProductModel> again);

 protected:
  void Created() override;
  void Shown() override;
  void Hidden() override;
  void ShowRecord() override;

 private:
  void Place(GachaResultIcon& icon, int index, int count);
  Task<> Deal();
  std::vector<Ref<GachaResultIcon>> _icons;
  std::optional<GachaProductModel> _product;
  std::vector<PicturePtr> _ready;
  TaskSlot _dealing;
};
