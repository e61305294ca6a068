#include "game/gacha/show/gacha_product_button.h"

#include "game/core/display_texts.h"
#include "game/master/picture_addresses.h"

void GachaProductButton::SetView(const GachaProductModel& product) {
  Label().Set(Markup("{0}回<size=75%>引く</size>", product.Amount));
  appealLabel.Show(!product.GachaAppealText.empty());
  appealText.Set(product.GachaAppealText);
  stepFrame.Show(product.HasSteps());
  if (product.HasSteps()) stepText.Set(Format("{0} / {1}段", *product.StepId, *product.MaxStepId));
  remainingFrame.Show(product.RemainCount.has_value());
  remainingText.Set(Format("残り{0}回", product.RemainCount.value_or(0)));
  const bool isFree = product.Cost < 1;
  costSprite.Show(!isFree);
  costSprite.Load(
      isFree ? "" : ContentPicture(ContentType::Item, product.TakesGems() ? ItemConst::FreeGemId : product.ResourceId));
  costText.Set(isFree ? "無料" : ToCurrencyString(product.Cost));
  costText.Style(isFree ? "gacha free" : "gacha cost");
}

void GachaRetryButton::SetView(const GachaProductModel& product) {
  GachaProductButton::SetView(product);
  Label().Set(Format("もう一度 {0}回", product.Amount));
}
