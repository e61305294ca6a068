// What goes wrong in the shop.
#pragma once
#include "game/net/errors.h"

inline constexpr ErrorRow ShopErrors[] = {
    {10002, "プラットフォームエラー", "プラットフォームで購入が確認できません。\n運営までお問い合わせください。"},
    {10033, "購入制限エラー", "お客様の購入制限を超えております。"},
    {17001, "年齢確認", "年齢情報を更新が必要になります。"},
    {17002, "購入エラー", "この商品は広告視聴では購入できません。"},
};
