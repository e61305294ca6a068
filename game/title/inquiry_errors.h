// Errors when an inquiry is sent.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow TitleErrors[] = {
    {Status::EMAIL_NOT_EXISTED, "メールアドレスエラー",
     "指定のメールアドレスは存在しません。\n確認の上、再度入力してください。"},
    {Status::DETAIL_NOT_EXISTED, "詳細情報記入エラー",
     "詳細内容や操作手順が入力されてません。\n確認の上、再度入力をしてください。"},
    {Status::SUBJECT_NOT_EXISTED, "件名エラー", "指定の件名は未記入になります。\n確認の上再度入力してください。"},
    {Status::CONTACT_DETAIL_MAXED_OUT, "文字数エラー",
     "詳細内容や操作手順が800文字を超えてます。\n確認の上、再度入力をしてください。"},
    {Status::SENDMAIL_ERROR, "システムエラー",
     "システム不具合が起こっております。\n しばらくお待ちいただき、お問い合わせください。"},
};
