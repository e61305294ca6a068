// Errors when an account is moved or linked.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow AccountErrors[] = {
    {Status::AccountTransferFailed, "引き継ぎ失敗",
     "引き継ぎに失敗しました。\n調査が必要な可能性がございますので、\n運営までお問合せお願いいたします。", true},
    {Status::NotFoundAccountTransferUser, "引き継ぎ失敗",
     "データ引き継ぎID、もしくはパスワードが存在しません。\nデータ正しい引き継ぎID・パスワードを入力してください"},
    {Status::SameAccountTransferUser, "引き継ぎ失敗",
     "同じアカウントに引き継ごうとしてます。\n正しい端末で引き継ぎをしてください。"},
    {Status::ServiceNotIntegrated, "サービス連携失敗",
     "アカウントが見つかりません。\nサービスごとの認証情報を確認の上再度お試しください。"},
    {Status::NotMatchedIntegrateStatus, "サービス連携状態エラー",
     "お客様のサービス連携状態の見直しが必要になります。\nお手数ですが運営までお問合せください。"},
    {Status::PassportRefused, "通行証エラー",
     "通行証の名前、もしくはパスワードが違います。\nはじめて使うときは、\nほかの人と違う名前をつけてください。"},
    {Status::OtherIssuer, "Sign In With Appleログインエラー",
     "トークンがAppleから発行されておりません。\nお手数ですが運営までお問合せください。", true},
    {Status::WrongAppleUserId, "Sign In With Appleログインエラー",
     "お客様のプレイヤーIDが異なります。\nお手数ですが運営までお問合せください。", true},
    {Status::JwtSignatureError, "Sign In With Appleログインエラー",
     "署名が違います。\nお手数ですが運営までお問合せください。", true},
};
