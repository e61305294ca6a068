// The errors of the friend calls.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow FriendErrors[] = {
    {Status::OverLimitUserFriendCount, "仲間上限", "仲間の数の上限を超えて申請してます。"},
    {Status::OverLimitOtherFriendCount, "仲間候補者の制限エラー", "仲間候補者の仲間枠を超えてます。"},
    {Status::OverLimitUserApplyFriendCount, "申請制限エラー", "仲間の申請枠を超えて申請してます。"},
};
