// The errors of the exchange shops' calls.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow ExchangeErrors[] = {
    {Status::NotEnoughGems, "星晶不足", "星晶が足りません"},
    {Status::NotEnoughMedals, "アイテム不足", "交換に必要なアイテムが不足しています。"},
    {Status::LimitCountError, "交換上限", "交換上限を超えてます。"},
    {Status::DurationError, "交換期限切れ", "交換可能期限が過ぎています。"},
    {Status::OverMaxCardFrame, "カード所持枠上限", "カード所持枠が上限に達しています。"},
};
