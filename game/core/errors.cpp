#include "game/core/errors.h"

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/core/status.h"

namespace {

constexpr ErrorRow CommonErrors[] = {
    {Status::ConnectionFailed, "", ""},  // no text: the connection dialog appears instead
    {Status::TimedOut, "通信エラー", "通信エラーが発生しました。\nタイトル画面に戻ります。", true},
    {Status::LoginError, "ログイン失敗", "ログインに失敗しました\n再度タイトルからやり直してください", true},
    {Status::IllegalMasterData, "新規データ更新",
     "新たに更新されたデータがあります。\n更新データを取得するため、一度タイトル画面に戻ります。", true},
    {Status::ModifyMasterData, "新規データ更新",
     "新たに更新されたデータがあります。\n更新データを取得するため、一度タイトル画面に戻ります。", true},
    {Status::OldVersion, "バージョンアップ", "新しいバージョンがあります\nストアからアップデートを行ってください",
     true},
    {Status::Maintenance, "メンテナンス",
     "\nただいまメンテナンス中です。\n恐れ入りますが、メンテナンス終了まで\nお待ちください。"},
    {Status::ForbiddenUserAccess, "アカウント停止措置のお知らせ",
     "\n不正行為や不具合を利用した行為が検出された為\nアカウント停止措置を実施させて頂きました。", true},
    {Status::InvalidParameter, "入力エラー", "データ不整合が起こってます。\n再起動し、お試しください。"},
    {Status::NotMatchCondition, "データ不整合", "データ不整合により更新してません。\n再起動し、お試しください。"},
    {Status::NotReadyToRelease, "エラー", "予期せぬエラーが発生しました。"},
    {Status::NotFoundMasterData, "データ不整合", "運営定義データが不整合をおこしてます。\n再起動し、お試しください。",
     true},
    {Status::NotFoundUserData, "データ不整合", "お客様のデータにて不整合をおこってます。\n運営までご連絡ください。",
     true},
    {Status::NotEnoughItem, "アイテム不足", "指定されたアイテムが足りません。\n 再起動をして再度お試しください"},
    {Status::NotEnoughGems, "星晶不足", "星晶が不足してます。\nショップで購入の上再度お試しください。"},
};

struct PartialMaintenance {
  int Status;
  const char* Feature;
};
constexpr PartialMaintenance Partial[] = {
    {Status::BattlePartialMaintenance, "バトル"},
    {Status::GachaPartialMaintenance, "ガチャ"},
    {Status::ShopPartialMaintenance, "ショップ"},
    {Status::QuestPartialMaintenance, "クエスト"},
};

}  // namespace

ErrorText FindError(int status, ErrorTable feature) {
  const ErrorRow* row = FindBy(feature, &ErrorRow::Status, status);
  if (!row) row = FindBy(CommonErrors, &ErrorRow::Status, status);
  if (row) return {row->Title, row->Message, row->ToTitle};
  if (const auto* partial = FindBy(Partial, &PartialMaintenance::Status, status))
    return PartialMaintenanceText(partial->Feature);
  return {"システムエラー", Format("システムエラーが発生しました。\nタイトル画面に戻ります。\ncode:{0}", status), true};
}

ErrorText PartialMaintenanceText(std::string_view feature) {
  return {Format("{0}機能メンテナンス", feature),
          Format("\n{0}機能はただいまメンテナンス中です。\n恐れ入りますが、メンテナンス終了まで\nお待ちください。",
                 feature),
          true};
}
