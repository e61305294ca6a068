#include "game/core/enum_texts.h"

#include <span>

#include "engine/base/format.h"

namespace {

// The names of the values from `first` on.
std::string_view NameOf(int value, int first, std::span<const std::string_view> names,
                        std::string_view otherwise = "") {
  const int place = value - first;
  return place >= 0 && place < int(names.size()) ? names[std::size_t(place)] : otherwise;
}

constexpr std::string_view WeekDays[] = {"日曜日", "月曜日", "火曜日",   "水曜日", "木曜日",
                                         "金曜日", "土曜日", "デイリー", "平日",   "土日"};
constexpr std::string_view AbilitySigns[] = {"+", "-", "+", "時間短縮", "+", "-"};
constexpr std::string_view Parameters[] = {
    "体力",
    "攻撃力",
    "守備力",
    "スピード",
    "KALTORゲージ",
    "KALTORゲージ継続",
    "通常攻撃ダメージ量",
    "ダッシュ攻撃ダメージ量",
    "強攻撃ダメージ量",
    "アクティブスキルダメージ量",
    "必殺技ダメージ量",
};
constexpr std::string_view Targets[] = {
    "タイトル",
    "マイページ",
    "プロフィール",
    "クエスト",
    "蒼穹闘技祭Sリーグ",
    "蒼穹闘技祭Aリーグ",
    "エキシビジョン",
    "冥淵統一トーナメント",
    "カスタマイズ",
    "ガチャ",
    "チーム",
    "ショップ",
    "交換所",
    "同盟",
    "キャラ",
    "ポイント変換",
    "修行",
    "コレクション（カード）",
    "コレクション（シーン）",
    "コレクション（称号）",
    "コレクション（タッグスキル）",
    "イベントクエスト",
    "フリークエスト",
    "KALTOR突破クエスト",
};
constexpr std::string_view Attributes[] = {"力", "硬", "速", "気", "技", "無", "補"};
constexpr std::string_view Attitudes[] = {"本気", "熱血", "冷徹", "極悪"};
constexpr std::string_view GuildPolicies[] = {"指定なし", "初心者歓迎", "基本無言", "自由参加",
                                              "積極参加", "まったり",   "ガッツリ"};

}  // namespace

std::string_view ToWeekDayString(TimeEnums::DOW day) { return NameOf(int(day), 1, WeekDays, "デイリー"); }
std::string_view GetTargetNameFrom(CharacterEnums::AbilityType type) { return NameOf(int(type), 1, AbilitySigns, "+"); }
std::string_view GetTargetParameterName(CharacterEnums::Parameter parameter) {
  return NameOf(int(parameter), 1, Parameters);
}
std::string_view ToTransitionString(TransitionEnums::TransitionTo target) {
  return NameOf(int(target), 1, Targets, "不明");
}
std::string_view GuildPolicyTitle(int policyId) { return NameOf(policyId, 0, GuildPolicies); }

std::string_view GuildPolicyTitle(std::string_view policyId) {
  int number = -1;
  return ReadNumber(policyId, number) ? GuildPolicyTitle(number) : "";
}

MiscEnums::ItemType DefineItemType(int itemId) {
  return MiscEnums::ItemType(itemId / 100 % 10 + itemId / 1000 % 10 * 10);
}

std::string_view ToAttributeString(CharacterEnums::Attribute attribute) {
  return NameOf(int(attribute) / 10, 1, Attributes, Attributes[0]);
}
std::string_view ToAttitudeString(CharacterEnums::Attitude attitude) { return NameOf(int(attitude), 2, Attitudes); }
