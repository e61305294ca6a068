// The errors of the guild calls.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow GuildErrors[] = {
    {Status::NotMatchCondition, "同盟", "同盟のようすが変わったため、できませんでした。"},
    {Status::NotReadyToRelease, "同盟", "まだ同盟には入れません。"},
    {Status::OverLimitCount, "満員", "同盟のメンバーが上限に達しています。"},
    {Status::OverLimitedDuration, "ペナルティ中です", "いまは加入も設立もできません。"},
    {Status::LimitBreakPanelNotFinished, "救援", "ひとつ前のパネルをクリアすると、頼めます。"},
    {Status::QuestControlNotPassed, "救援", "まだ挑戦できないパネルです。"},
    {Status::LimitBreakPanelClearedAlready, "救援", "仲間の助けで、もうクリアされています。"},
    {Status::USER_NAME_INCLUDED_NG_WORD, "入力エラー", "NGワードが含まれております"},
    {Status::InvalidGuildNameLength, "入力エラー", "同盟名は10文字以内で入力してください。"},
    {Status::DuplicateGuildName, "入力エラー", "同じ名前の同盟がすでにあります。"},
};
