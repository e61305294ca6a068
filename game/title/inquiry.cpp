#include "game/title/inquiry.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/base/letters.h"
#include "engine/device/machine.h"
#include "engine/device/store.h"
#include "engine/scene/app.h"
#include "game/core/save_store_utils.h"
#include "game/core/settings.h"
#include "game/master/title_rows.h"
#include "game/player/ng_words.h"

namespace {

constexpr InquiryKind Kinds[] = {{"データ引き継ぎ", "データ引き継ぎについて【", false, true},
                                 {"ご質問", "質問について【", true, false},
                                 {"不具合報告", "不具合について【", true, true},
                                 {"購入・決済", "購入・決済について【", true, true},
                                 {"通報", "通報【", true, true},
                                 {"ご意見・ご要望", "ご意見・ご要望【", true, false}};
static_assert(std::size(Kinds) == InquiryTypeCount);

constexpr const char* Categories[] = {"バトル",         "タイトル",
                                      "マイページ",     "お知らせ",
                                      "プレゼント",     "ログインボーナス",
                                      "ミッション",     "ショップ",
                                      "交換所",         "メインストーリー",
                                      "フリークエスト", "イベントクエスト",
                                      "蒼穹闘技祭",     "エキシビジョンマッチ",
                                      "キャンペーン",   "編成",
                                      "カード強化",     "修行",
                                      "ポイント変換",   "ガチャ",
                                      "課金",           "クレジット",
                                      "メニュー",       "所持アイテム",
                                      "コレクション",   "プロフィール",
                                      "設定",           "サポート",
                                      "データ引き継ぎ", "その他"};
constexpr const char* ShopCategories[] = {"ショップ", "課金", "その他"};

constexpr const char* AgainPlease = "\n確認の上、再度入力をしてください。";

std::string Stored(const char* key) {
  const std::string text = App::Get<SaveStore>().GetText(key);
  return text.empty() ? "-" : text;
}

}  // namespace

const InquiryKind& KindOf(InquiryType type) { return Kinds[int(type)]; }

std::vector<std::string> CategoriesOf(InquiryType type) {
  if (type == InquiryType::Purchase) return {std::begin(ShopCategories), std::end(ShopCategories)};
  return {std::begin(Categories), std::end(Categories)};
}

UserBasicContext CreateInquiryContext(InquiryType type) {
  const Machine machine = ThisMachine();
  return {.Type = type,
          .UserId = Stored(SaveStoreKeyConst::ES_UserDiaplayId),
          .PlayerName = Stored(SaveStoreKeyConst::ES_UserName),
          .OsType = machine.System,
          .DeviceType = machine.Model,
          .OsVersion = machine.Version,
          .AppVersion = "ver.:" + Settings().AppVersion()};
}

std::optional<std::string> ValidateMailAddress(const std::string& address) {
  if (IsBlank(address)) return std::string("メールアドレスが入力されてません。") + AgainPlease;
  const std::size_t at = address.find('@');
  const std::string domain = at == address.npos ? "" : address.substr(at + 1);
  const auto parts = Split(domain, '.');
  const bool isWhole = at != 0 && domain.find('@') == domain.npos && parts.size() > 1 &&
                       address.find_first_of(" \t\n") == address.npos && address.find("　") == address.npos;
  if (isWhole && std::ranges::all_of(parts, [](const std::string& part) { return !part.empty() && part.size() < 64; }))
    return std::nullopt;
  return std::string("メールアドレスが正しくありません。") + AgainPlease;
}

std::optional<std::string> ValidateTwoEmailAddresses(const std::string& address, const std::string& again) {
  if (IsBlank(again)) return std::string("確認用メールアドレスが入力されてません。") + AgainPlease;
  if (const auto fault = ValidateMailAddress(again)) return fault;
  if (address == again) return std::nullopt;
  return std::string("確認用メールアドレス正しくありません。") + AgainPlease;
}

std::optional<std::string> ValidateDetailText(const std::string& text) {
  if (IsBlank(text)) return std::string("詳細内容や操作手順が入力されてません。") + AgainPlease;
  if (TextLength(text) <= MaxDetailInput) return std::nullopt;
  return std::string("詳細内容や操作手順が800文字を超えてます。") + AgainPlease;
}

std::string SupportMailDomain() {
  const ConstStringModel* domain = ConstStringMap.Find("support_mail_domain");
  return domain ? domain->Value : "hoshikage.example";  // master data is missing at the first start
}

std::string DefineSubject(const UserBasicContext& context) {
  return KindOf(context.Type).SubjectPrefix + context.UserId + "】";
}

std::string DefineText(const UserBasicContext& context, const UserInquiryContext& inquiry) {
  const Machine machine = ThisMachine();
  const InquiryKind& kind = KindOf(context.Type);
  const std::string system = Format(
      "プレイヤー名 : {0}\nアプリバージョン : {1}\nOS情報 : {2}-{3}\nモデル名 : {4}\nCPU情報 : {5}\n"
      "メモリ情報(MB) : {6}\n",
      context.PlayerName, context.AppVersion, context.OsType, context.OsVersion, context.DeviceType, machine.Processor,
      machine.MemoryMegabytes);
  return Format(
      "1. お客様のユーザー情報\n{0}\n\n2. お問い合わせ項目\n{1}\n\n3. 再現確認日時\n{2}\n\n"
      "4. 問題の詳細や再現状況\n{3}\n",
      system, kind.HasCategory ? inquiry.Category : "-", kind.HasTime ? inquiry.TimeDrop : "-", inquiry.Detail);
}
