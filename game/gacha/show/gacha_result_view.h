// What a draw has brought: all cards at once, what is left to pay with, and the way to draw again.
#pragma once
#include "game/gacha/show/card_reveal_view.h"
#include "game/gacha/show/gacha_product_button.h"
#include "game/gui/record_view.h"
#include "game/icons/character_icon.h"
#include "game/icons/item_icon.h"

// One of the things that were drawn. A card is the player's own: held, it opens its details.
class GachaResultIcon : public CharacterIcon {
  PARTS(ItemIcon, item)
  PARTS(Text, itemName)
  PARTS(Node, newMark, shine)

 public:
  void Fill(const GachaResultModel& prize, UserCharacterPtr card);
  Task<> Come();  // from below, as if dealt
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
  // Gets the pictures ready, so that they are there when the cards are dealt.
  void Prepare(const GachaPlayResponse& draw);
  Task<> Ready() { return Baked(_ready); }
  Task<> Dealt();  // all cards lie there
  // `again`: what is offered now; none: it cannot be had once more.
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
