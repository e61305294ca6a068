#include <gtest/gtest.h>

#include <array>

#include "game/core/collections.h"
#include "game/core/enum_texts.h"
#include "game/core/parameter_utils.h"

namespace {

TEST(EnumTexts, NameEveryValueAndWhatIsNone) {
  const std::pair<std::string_view, const char*> cases[] = {
      {ToWeekDayString(TimeEnums::DOW::SUNDAY), "日曜日"},
      {ToWeekDayString(TimeEnums::DOW::WEEKEND), "土日"},
      {ToWeekDayString(TimeEnums::DOW(0)), "デイリー"},
      {ToWeekDayString(TimeEnums::DOW(11)), "デイリー"},
      {GetTargetNameFrom(CharacterEnums::AbilityType::DownAbsolute), "-"},
      {GetTargetNameFrom(CharacterEnums::AbilityType::ParameterUp), "+"},
      {GetTargetParameterName(CharacterEnums::Parameter::OverdriveAttackDamage), "必殺技ダメージ量"},
      {GetTargetParameterName(CharacterEnums::Parameter::None), ""},
      {ToTransitionString(TransitionEnums::TransitionTo::LimitBreakBattle), "KALTOR突破クエスト"},
      {ToTransitionString(TransitionEnums::TransitionTo(25)), "不明"},
      {GuildPolicyTitle(0), "指定なし"},
      {GuildPolicyTitle(7), ""},
      {GuildPolicyTitle("4"), "積極参加"},
      {GuildPolicyTitle("4人"), ""},
      {GuildPolicyTitle(""), ""},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
  EXPECT_EQ(DefineItemType(9001), MiscEnums::ItemType::PaidGem);
  EXPECT_EQ(DefineItemType(12345), MiscEnums::ItemType(23));
}

TEST(ParameterUtils, GrowOnACurve) {
  const std::array<int, 6> cases[] = {
      // level, of, from, to, factor, value
      {50, 100, 100, 1000, 1000, 545},   {1, 100, 100, 1000, 1500, 100},
      {100, 100, 100, 1000, 1500, 1000}, {1, 100, 100, 1000, 0, 1000},
      {1, 1, 100, 1000, 1000, 1000},     {0, 10, 1010, 1040, 1200, 1010},  // a skill that is not learnt yet
  };
  for (const auto& [level, of, from, to, factor, value] : cases) {
    EXPECT_EQ(GetLevelValue(level, of, from, to, float(factor)), value) << level << " of " << of;
  }
  EXPECT_FLOAT_EQ(PerThousandToPercentage(800), 20);
  EXPECT_EQ(PerThousandToRate(1234), 1.234f);
  EXPECT_EQ(PerThousandToRate(-500), 0.5f);
}

TEST(Collections, SumAndChoose) {
  const std::vector<std::pair<int, float>> cards = {{1, 0.5f}, {2, 1}, {1, 2}};
  EXPECT_EQ(Sum(cards, &std::pair<int, float>::second), 3.5f);
  EXPECT_EQ(Distinct(cards, &std::pair<int, float>::first), (std::vector<std::pair<int, float>>{{1, 0.5f}, {2, 1}}));
  EXPECT_EQ(GetOrDefault(std::map<int, int>{{3, 4}}, 5, -1), -1);
}

}  // namespace
