#include "game/gacha/show/gacha_play_confirm_popup.h"

#include "engine/base/log.h"
#include "game/collection/show/card_frame_add_popup.h"
#include "game/core/display_texts.h"
#include "game/gui/popup_samples.h"
#include "game/master/consts.h"
#include "game/master/picture_addresses.h"
#include "game/player/user_manager.h"

namespace {

std::string NameOf(const GachaProductModel& product) {
  return product.IsFree() ? "" : ItemMap.OrFirst(product.ResourceId).ItemName;
}

}  // namespace

GachaCheck::GachaCheck(const GachaProductModel& product) : IsFull(IsCardBoxFull()), Product(product) {
  if (product.IsFree()) return;
  Before = Owned(product.ResourceId);
  After = Before - product.Cost;
  LacksCost = After < 0;
}

bool GachaCheck::Asks() const {
  return !Product.IsFree() && !Product.IsUsedUp() && !IsFull && (!LacksCost || Product.TakesGems());
}

std::string GachaCheck::Title() const { return IsFull ? "カード所持数上限" : "ガチャ確認"; }

std::string GachaCheck::Message() const {
  if (IsFull) {
    return "カード所持数が上限に達しています。\n所持枠を拡張するか、\nカードをポイント変換もしくはスキル強化で使用して"
           "ください"
           "。";
  }
  if (Product.IsUsedUp()) return "制限回数を超えています";
  if (LacksGems()) return Format("{0}が不足しています\n購入しますか？", NameOf(Product));
  if (LacksCost) return Format("{0}がありません", NameOf(Product));
  if (Product.IsFree()) return Format("無料で{0}回ガチャをします\nよろしいですか？", Product.Amount);
  return Format("{0}を消費して{1}回ガチャをします\nよろしいですか？", NameOf(Product), Product.Amount);
}

std::optional<GachaWay> GachaCheck::Way() const {
  if (Product.IsUsedUp()) return std::nullopt;
  if (LacksGems()) return GachaWay::Shop;
  return IsFull || LacksCost ? GachaWay::SellCards : GachaWay::Draw;
}

void GachaPlayConfirmPopup::Fill(int gachaId, GachaProductModel product) {
  const GachaCheck check(product);
  const bool asks = check.Asks();
  title.Set(check.Title());
  confirm.Show(asks);
  errorText.Show(!asks);
  (asks ? confirmMainText : errorText).Set(check.Message());

  confirmWarningText.Show(product.ResourceId == ItemConst::FreeGemId && !check.LacksCost);
  confirmWarningText.Set(Format("無償{0}から先に消費されます", NameOf(product)));
  const std::string picture = product.TakesGems() ? ContentPicture(ContentType::Item, ItemConst::FreeGemId)
                                                  : ContentPicture(ContentType::Item, product.ResourceId);
  consumeSprite.Load(picture);
  haveSprite.Load(picture);
  consumeValueText.Set(ToCurrencyString(product.Cost));
  const UserModel& user = App::Get<UserManager>().GetUser();
  haveBeforeAndAfterText.Set(check.LacksGems() ? Format("有償:{0:#,0}   無償:{1:#,0}", user.PaidGem(), user.FreeGem())
                                               : Format("{0:#,0} → {1:#,0}", check.Before, check.After));

  overflowButtons.Show(check.IsFull);
  playButtons.Show(!check.IsFull);
  playButton.SetText(asks && check.LacksGems() ? "ショップへ" : "決定");
  playButton.OnClick([this, product] { Decide(product); });
  overflowCloseButton.OnClick([this] { Close(); });
  overflowSellButton.OnClick([this] { Reply(GachaWay::SellCards); });
  overflowExtendButton.Enable(Owned(RoomForCards) < CardFrameLimitCount());
  overflowExtendButton.OnClick([this] {
    if (CardFrameProduct()) return Reply(GachaWay::MoreFrames);
    Log::Error("カード枠拡張の交換ショップマスタがない");
  });

  // The tutorial's draw cannot be declined.
  const bool canLeave = asks || gachaId != GachaConst::TutorialGachaId;
  closeButton.Show(canLeave);
  batuButton.Show(canLeave);
  Options.TapCloses = canLeave;
}

// Checks again, since the player's cards and items may have changed while the popup was open.
void GachaPlayConfirmPopup::Decide(const GachaProductModel& product) {
  const auto way = GachaCheck(product).Way();
  way ? Reply(*way) : Close();
}

extern constexpr PopupSamples GachaPlayConfirmSamples = {
    {"GachaPlayConfirmPopup",
     [](PopupManager& by) {
       by.Run(by.Open<GachaPlayConfirmPopup>(
           1, GachaProductModel{.ResourceId = ItemConst::FreeGemId, .Cost = 50, .Amount = 1}));
     },
     true}};
