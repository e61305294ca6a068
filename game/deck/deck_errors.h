// The errors when a team is saved.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow DeckErrors[] = {
    {Status::DeckMaxOut, "チーム数エラー", "最大チーム数を越えてます。\n再起動してお試しください。"},
    {Status::DeckIncludeCardNotHave, "キャラクタ不整合",
     "お客様が所持していないキャラクターが編成されてます。\n再起動してお試しください。", true},
    {Status::DeckDuplicateCardInADeck, "キャラクタ重複エラー", "同じキャラクターが編成されてます。"},
    {Status::DeckParameterInvalid, "リンク編成エラー", "キャラクタを編成後、リンクキャラクターを設定してください。"},
};
