// What goes wrong when a team is saved.
#pragma once
#include "game/core/errors.h"

inline constexpr ErrorRow DeckErrors[] = {
    {29001, "チーム数エラー", "最大チーム数を越えてます。\n再起動してお試しください。"},
    {29002, "キャラクタ不整合", "お客様が所持していないキャラクターが編成されてます。\n再起動してお試しください。",
     true},
    {29003, "キャラクタ重複エラー", "同じキャラクターが編成されてます。"},
    {29004, "リンク編成エラー", "キャラクタを編成後、リンクキャラクターを設定してください。"},
};
