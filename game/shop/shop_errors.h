// Errors of the shop's calls.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow ShopErrors[] = {
    {Status::InvalidReceipt, "プラットフォームエラー",
     "プラットフォームで購入が確認できません。\n運営までお問い合わせください。"},
    {Status::OverLimitCount, "購入制限エラー", "お客様の購入制限を超えております。"},
    {Status::AgeLimitNeedUpdate, "年齢確認", "年齢情報を更新が必要になります。"},
    {Status::NotAdsShopItem, "購入エラー", "この商品は広告視聴では購入できません。"},
};
