// What goes wrong in an exchange shop.
#pragma once
#include "game/core/errors.h"

inline constexpr ErrorRow ExchangeErrors[] = {
    {10024, "星晶不足", "星晶が足りません"},
    {10026, "アイテム不足", "交換に必要なアイテムが不足しています。"},
    {10027, "交換上限", "交換上限を超えてます。"},
    {10028, "交換期限切れ", "交換可能期限が過ぎています。"},
    {11501, "カード所持枠上限", "カード所持枠が上限に達しています。"},
};
