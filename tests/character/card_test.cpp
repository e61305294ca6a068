// The rules of cards, compared with values that were calculated by hand.
#include <gtest/gtest.h>

#include "game/card/skill_fortify_rules.h"
#include "game/card/target_groups.h"
#include "game/character/card_make.h"
#include "game/character/fortify_materials.h"
#include "game/character/link_bonus.h"
#include "game/character/passive_effects.h"
#include "game/character/show/character_detail_panels.h"
#include "game/core/server_timer.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"
#include "tests/master/update.h"

namespace {

using CharacterEnums::Rarity;

struct CardTest : testing::Test {
  CardTest() {
    App::Get<ServerTimer>().SetServerTime("20240110120000");
    EXPECT_TRUE(Update({
        {"m_const", R"([{"key":"card_n_max_level","value":99},{"key":"card_r_max_level","value":99},
          {"key":"card_sr_max_level","value":100},
          {"key":"card_spirit_calc_coefficient_hp","value":10},{"key":"card_spirit_calc_coefficient_atk","value":5},
          {"key":"card_spirit_calc_coefficient_def","value":4},{"key":"card_spirit_calc_coefficient_ability","value":100},
          {"key":"card_spirit_calc_coefficient_special_atk","value":20},{"key":"deck_link_parameter_rise_value","value":150},
          {"key":"deck_link_bonus_value_character","value":50},{"key":"deck_link_bonus_value_attribute","value":30},
          {"key":"deck_link_bonus_value_attitude","value":20},{"key":"card_skill_level_up_marca_n","value":100},
          {"key":"card_skill_level_up_marca_sr","value":1200}])"},
        {"m_character", R"([{"character_id":1,"character_group":1,"character_short_name":"甲"},
                            {"character_id":2,"character_group":2,"character_short_name":"乙"}])"},
        {"m_series", R"([{"series_id":1,"series_short_name":"東"},{"series_id":2,"series_short_name":"西"}])"},
        {"m_character_series", R"([{"character_series_id":1,"character_id":1,"series_id":1},
                                   {"character_series_id":2,"character_id":2,"series_id":2}])"},
        {"m_character_series_appearance", R"([
          {"character_appearance_id":1,"character_series_id":1,"style":2,"attribute":10,"attitude":3,"exp_grow_facter":1000,
           "card_level_group_id":1,"limit_break_id":1,"tag_group_id":1},
          {"character_appearance_id":2,"character_series_id":2,"style":1,"attribute":20,"attitude":4,"exp_grow_facter":1200,
           "card_level_group_id":1,"limit_break_id":1,"tag_group_id":1}])"},
        {"m_character_card", R"([
          {"character_card_id":1,"character_appearance_id":1,"rarity":100,"release_at":"20240101000000","min_hp":100,"max_hp":1100,
           "skill_bonus_id":1,"ability_id_1":1,"ability_id_2":2,"character_sell_id":1},
          {"character_card_id":2,"character_appearance_id":2,"rarity":200,"release_at":"20240101000000","min_hp":100,"max_hp":1100,
           "min_atk":1000,"max_atk":1000,"ability_id_1":3,"ability_id_2":3},
          {"character_card_id":3,"character_appearance_id":1,"rarity":300,"min_hp":100,"max_hp":1100},
          {"character_card_id":4,"character_appearance_id":1,"rarity":210,"min_hp":100,"max_hp":1100}])"},
        {"m_card_level_group",
         R"([{"card_level_group_id":1,"level":1,"exp":0},{"card_level_group_id":1,"level":2,"exp":100},
                                   {"card_level_group_id":1,"level":3,"exp":300},{"card_level_group_id":1,"level":40,"exp":900}])"},
        {"m_ability", R"([
          {"ability_id":1,"ability_name":"力","ability_description":"{value}%","ability_type":1,"range_target_group_id":-1,
           "parameter_group_id":1,"min_value_scale_factor":1100,"max_value_scale_factor":1200,"is_triggered_outgame":1},
          {"ability_id":2,"ability_type":17,"range_target_group_id":1,"parameter_group_id":2,"min_value_scale_factor":1200,
           "max_value_scale_factor":1200},
          {"ability_id":3,"ability_type":2,"range_target_group_id":-1,"parameter_group_id":1,"min_value_scale_factor":1500}])"},
        {"m_parameter_group", R"([{"parameter_group_id":1,"parameter":1},{"parameter_group_id":2,"parameter":2},
                                  {"parameter_group_id":3,"parameter":1},{"parameter_group_id":3,"parameter":2}])"},
        {"m_skill_bonus", R"([{"skill_bonus_id":1,"open_level":20,"ability_type":5,"parameter_group_id":3,"value":7},
                              {"skill_bonus_id":1,"open_level":21,"ability_type":5,"parameter_group_id":3,"value":1000}])"},
        {"m_target_group", R"([
          {"target_group_id":1,"card_group_id":-1,"character_group_id":-1,"series_group_id":-1,"rarity_group_id":-1,"style":-1,
           "attribute_group_id":-1,"attitude_group_id":-1},
          {"target_group_id":2,"card_group_id":-1,"character_group_id":-1,"series_group_id":1,"rarity_group_id":-1,"style":-1,
           "attribute_group_id":-1,"attitude_group_id":-1},
          {"target_group_id":3,"card_group_id":-1,"character_group_id":1,"series_group_id":0,"rarity_group_id":-1,"style":1,
           "attribute_group_id":-1,"attitude_group_id":-1}])"},
        {"m_series_group", R"([{"series_group_id":1,"series_id":1},{"series_group_id":1,"series_id":2}])"},
        {"m_character_group", R"([{"character_group_id":1,"character_id":2}])"},
        {"m_character_sell",
         R"([{"card_sell_group_id":1,"item_id":4004,"value":3},{"card_sell_group_id":1,"item_id":9,"value":8},
                                 {"card_sell_group_id":1,"item_id":4004,"value":4}])"},
        {"m_limit_break",
         R"([{"limit_break_id":1,"limit_break_sheet":1,"enemy_panel_num":1,"quest_ep_id":7,"clear_count":2}])"},
    }));
  }
  App Game{{.ByHand = true}};
  App::Scope Scope{Game};
};

TEST_F(CardTest, GrowsOnItsCurve) {
  UserCharacterModel even = CreateCharacter({.CardId = 1, .Level = 50}),
                     slow = CreateCharacter({.CardId = 2, .Level = 50});
  EXPECT_EQ(even.Stats().Hp, 600);
  EXPECT_EQ(slow.Stats().Hp, 535);
  EXPECT_EQ(CreateCharacter({.CardId = 1, .Level = 99}).Stats().Hp, 1100);
  EXPECT_EQ(CreateCharacter({.CardId = 1, .Level = 1}).Stats().Hp, 100);
  EXPECT_EQ(CreateCharacter({.CardId = 3, .Level = 1, .LimitBreak = 1}).UserMaxLevel(), 40);
  EXPECT_EQ(CreateCharacter({.CardId = 3, .Level = 1, .LimitBreak = 4}).UserMaxLevel(), 100);

  UserCharacterModel card = CreateCharacter({.CardId = 3, .Level = 2, .LimitBreak = 1});
  card.Exp = 150;
  EXPECT_EQ(card.GetCurrentLevelExp(), 50);
  EXPECT_EQ(card.GetNextLevelExp(), 200);
  EXPECT_EQ(card.GetTrainingNextLevel(200), 3);
  EXPECT_EQ(card.GetTrainingNextLevel(1000000), 40);
  EXPECT_EQ(ShareOfLevel(card), 0.25f);
  card.Level = 40, card.Exp = 900;
  EXPECT_EQ(ShareOfLevel(card), 1) << "at its cap it keeps a full gauge";
}

TEST_F(CardTest, AddsUpToOnePower) {
  const CardStats stats{1000, 500, 400};
  struct Case {
    SkillLevels Skills;
    bool IsAttacker;
    int Power;
  };
  for (const Case& one : {Case{{10, 10, 10, 10}, false, 200}, Case{{10, 10, 10, 10}, true, 250},
                          Case{{10, 10, -1, -1}, false, 166}, Case{{10, 10, 0, 0}, false, 166}}) {
    EXPECT_EQ(GetTotalPower(stats, one.Skills, one.IsAttacker), one.Power) << one.Skills.Ability3 << one.IsAttacker;
  }
}

TEST_F(CardTest, LinkedCardsPassOnAShare) {
  const UserCharacterModel card = CreateCharacter({.CardId = 2, .Level = 99});
  EXPECT_EQ(DefineCharacterLinkParameterBy(card, CreateCharacter({.CardId = 1, .Level = 99})).Hp, 165);  // 150 of 1000
  EXPECT_EQ(DefineCharacterLinkParameterBy(card, card).Hp, 275);  // and 100 for the same character, attribute, attitude
  UserCharacterModel other = CreateCharacter({.CardId = 1, .Level = 99});
  EXPECT_EQ((TeamPlace{&card, {nullptr, &other}}.DeckStats().Hp), card.ViewDeckStats().Hp + 165);
  EXPECT_EQ(ComputeLinkUpPercentageBy(card, other), "");
  other = CreateCharacter({.CardId = 3, .Level = 99});
  other.ObjectCd = "b";
  EXPECT_EQ(ComputeLinkUpPercentageBy(CreateCharacter({.CardId = 1, .Level = 1}), other), "") << "the same appearance";
}

TEST_F(CardTest, SkillsOpenBonuses) {
  const UserCharacterModel card =
      CreateCharacter({.CardId = 1, .Level = 1, .Ability1 = 10, .Ability2 = 10, .Ability3 = -1, .SpecialAttack = -1});
  EXPECT_EQ(card.TotalSkillLevel(), 20);
  EXPECT_EQ(card.TotalSkillMaxLevel(), 20);
  EXPECT_TRUE(card.IsSkillLevelsMax());
  EXPECT_EQ(card.SkillBonusedStats(), (CardStats{107, 7, 0}));
  EXPECT_EQ(card.Ability1().GetValue(), 1200);
  EXPECT_EQ(card.Ability1().Description(), "20.00%");
  EXPECT_EQ(card.SellPrice(), 7);
  EXPECT_EQ(card.TransformSpecialAttackDescription(), "特別攻撃なし");
}

TEST_F(CardTest, SheetsNeedAllNineEnemies) {
  std::string rows = "[";
  for (int panel = 1; panel <= 9; ++panel) {
    rows += (panel > 1 ? "," : "") + std::string(R"({"limit_break_id":1,"limit_break_sheet":1,"clear_count":)") +
            (panel == 9 ? "-1" : "1") + R"(,"enemy_panel_num":)" + std::to_string(panel) + "}";
  }
  ASSERT_TRUE(Update({{"m_limit_break", rows + "]"}}));
  UserCharacterModel card = CreateCharacter({.CardId = 1, .Level = 1});
  for (int panel = 1; panel <= 8; ++panel) card.LimitBreakPanels.push_back({1, panel, 1, 1});
  EXPECT_FALSE(card.CanLimitBreakPerformable());
  card.LimitBreakPanels.push_back({1, 9, 0, 0});
  EXPECT_TRUE(card.CanLimitBreakPerformable());
  EXPECT_FALSE(card.IsTargetLimitBreakPanelReadyToExecute()) << "the ninth needs no clear, which counts only above";
  ASSERT_TRUE(Update({{"m_limit_break", rows.replace(rows.find("-1"), 2, "1") + "]"}}));
  card.LimitBreakPanels[8].ClearCount = 1;
  EXPECT_TRUE(card.IsTargetLimitBreakPanelReadyToExecute());
  card.LimitBreak = 1;
  EXPECT_TRUE(card.IsLimitBreakMaxedOut());
  EXPECT_EQ(card.FindLimitBreakCapableSheet(), 1);
}

TEST_F(CardTest, CardsOfATeamStrengthenEachOther) {
  UserCharacterModel first = CreateCharacter({.CardId = 1, .Level = 99}),
                     second = CreateCharacter({.CardId = 2, .Level = 99});
  first.ObjectCd = "a", second.ObjectCd = "b";
  const auto inBattle = ComputePassiveEffects({.Characters = {{&first}, {}, {&second}}});
  ASSERT_EQ(inBattle.size(), 2u);
  EXPECT_EQ(inBattle[0].Before.Hp, 1100);
  EXPECT_EQ(inBattle[0].After.Hp, 1210);  // 110 % of its own value
  EXPECT_EQ(inBattle[1].After.Hp, 1100);  // a debuff changes nothing
  EXPECT_EQ(inBattle[1].After.Atk, 1000) << "a fifth of the giver's attack, which is 0";
  const auto outside = ComputePassiveEffects({.Characters = {{&first}, {&second}}, .IsOutGame = true});
  EXPECT_EQ(outside[0].AffectedPassiveEffects.size(), 1u);
  EXPECT_EQ(DescribePassiveEffects(inBattle).size(), 3u);
  ASSERT_TRUE(Update({{"m_tag_group", R"([{"tag_group_id":1,"tag_id":1}])"}, {"m_tag", R"([{"tag_id":1}])"}}));
  const auto withTag = ComputePassiveEffects({.Characters = {{&first}, {&second}}});
  EXPECT_EQ(DescribePassiveEffects(withTag).size(), 5u) << "passive and tag skills count from 1 each";
}

TEST_F(CardTest, GroupsAdmitAndAreExplained) {
  const UserCharacterModel first = CreateCharacter({.CardId = 1, .Level = 1}),
                           second = CreateCharacter({.CardId = 2, .Level = 1});
  EXPECT_TRUE(IsCharacterTargetedBy(first, TargetGroupMap.OrFirst(1)));
  EXPECT_FALSE(IsCharacterTargetedBy(first, TargetGroupMap.OrFirst(3)));
  EXPECT_TRUE(IsCharacterTargetedBy(second, TargetGroupMap.OrFirst(3)));
  const TargetGroupContext series = DefineTargetGroupContextsBy(2), mixed = DefineTargetGroupContextsBy(3);
  EXPECT_EQ(DefineLimitedCharacterTextInShort(1, series), "<color=red>東もしくは西</color>");
  EXPECT_EQ(DefineEpisodeDetailCharacterText({}, series, false), "東所属もしくは西所属を選択してください");
  EXPECT_EQ(mixed.Type, TargetGroupContext::Kind::Mix);
  EXPECT_TRUE(mixed.IsCharacterGroupIncluded);
  EXPECT_EQ(DefineLimitedCharacterTextInShort(1, mixed), "乙");
  EXPECT_EQ(DefineEpisodeDetailCharacterText({}, DefineTargetGroupContextsBy(99), true),
            "使用不可のキャラクタはありません");
}

TEST_F(CardTest, RaisingSkillsCostsAndSucceeds) {
  const auto card = [](int id, int ability) {
    return CreateCharacter({.CardId = id, .Level = 1, .Ability1 = ability, .Ability2 = ability});
  };
  const auto material = [&](int id, int ability) {
    const auto made = std::make_shared<UserCharacterModel>(card(id, ability));
    made->ObjectCd = std::to_string(id);
    return made;
  };
  const UserCharacterModel base = card(3, 9);
  const UserCharacters materials = {material(3, 1), material(1, 10)};
  EXPECT_EQ(DefineCostPerFortify(materials), "×1300");
  EXPECT_EQ(ComputeSkillPercentageBy(base, *materials[0]), "100");
  EXPECT_EQ(ComputeSkillPercentageBy(base, *materials[1]), "1");  // three ranks below: 1/81
  EXPECT_EQ(ComputeSkillPercentageBy(base, card(1, 3)), "0.4");
  EXPECT_EQ(ComputeExpectedSkillLevelUpBy(base, materials), 2);
  EXPECT_EQ(FilterSkillFortifyCharacters(base, materials, false).size(), 2u);
  EXPECT_EQ(FilterSkillFortifyCharacters(base, materials, true), UserCharacters{materials[0]});

  const UserCharacters next = {material(4, 10)};
  EXPECT_EQ(FilterSkillFortifyCharacters(card(3, 1), next, true), next);
  App::Get<UserManager>().GetUser().Info.emplace().favoriteCharacterCd = next[0]->ObjectCd;
  EXPECT_TRUE(FilterSkillFortifyCharacters(card(3, 1), next, true).empty());
}

}  // namespace
