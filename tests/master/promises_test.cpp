// Compares the texts in the tables with the rules. Each sentence is parsed (which cards, which value, how much) and
// compared with the computed effect, so new rows are checked automatically. A sentence that cannot be parsed fails.
#include <gtest/gtest.h>

#include <cmath>
#include <regex>

#include "engine/base/format.h"
#include "game/battle/build/battle_builder.h"
#include "game/card/target_groups.h"
#include "game/character/card_make.h"
#include "game/character/passive_effects.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/master/player_rows.h"
#include "game/master/pvp_rows.h"
#include "game/master/quest_rows.h"
#include "game/master/reward_rows.h"
#include "game/master/shop_rows.h"
#include "game/player/show/credit_confirm_popups.h"
#include "game/rewards/campaigns.h"
#include "game/rewards/login_bonus_manager.h"
#include "server/gacha.h"
#include "tests/fight/stories.h"

namespace {

using enum CharacterEnums::Parameter;
using CharacterEnums::Parameter;
using Card = UserCharacterModel;

constexpr std::pair<const char*, Parameter> Words[] = {{"体力", Hp},
                                                       {"攻撃力", Atk},
                                                       {"守備力", Def},
                                                       {"ゲージの上昇量", BoostScale},
                                                       {"ゲージの減る速さ", BoostTime},
                                                       {"通常攻撃のダメージ", NormalAttackDamage},
                                                       {"ダッシュ攻撃のダメージ", DashAttackDamage},
                                                       {"強攻撃のダメージ", StronAttackDamage},
                                                       {"アクティブスキルのダメージ", SpecialAttackDamage},
                                                       {"必殺技のダメージ", OverdriveAttackDamage}};

struct Promise {
  enum { Owner, All, Foes, Series } Whom = Owner;
  std::string Name;  // name of a series
  std::set<Parameter> What;
  double Number = 0;
  bool IsShare = false, IsOfGiver = false;  // IsShare: a percentage; IsOfGiver: of the giver's value
};

bool Has(const std::string& text, std::string_view part) { return text.find(part) != std::string::npos; }

// The part after the condition.
std::string Said(const std::string& text) {
  std::size_t start = 0;
  for (const std::string end : {"いると、", "あいだ、", "なると、"}) {
    if (const auto at = text.find(end); at != std::string::npos) start = std::max(start, at + end.size());
  }
  return text.substr(start);
}

Promise Read(const std::string& text) {
  const std::string said = Said(text);
  Promise promise{.IsOfGiver = Has(said, "に加える")};
  std::smatch found;
  if (Has(said, "全員"))
    promise.Whom = Promise::All;
  else if (Has(said, "相手の"))
    promise.Whom = Promise::Foes;
  else if (std::regex_search(said, found, std::regex("^(.+?)の(味方|体力を|攻撃力を|守備力を)")))
    promise.Whom = Promise::Series, promise.Name = found[1];
  if (promise.Name == "自分" || promise.Name == "持ち主") promise.Whom = Promise::Owner;
  for (const auto& [word, parameter] : Words) {
    if (Has(said, word)) promise.What.insert(parameter);
  }
  EXPECT_TRUE(std::regex_search(said, found, std::regex("([0-9.]+)(%?)"))) << text;
  if (!found.empty()) promise.Number = std::stod(found[1]), promise.IsShare = found[2].length() > 0;
  EXPECT_FALSE(promise.What.empty()) << text;
  return promise;
}

template <class Row>
void Publish(std::vector<Row> rows) {
  const auto kept = std::make_shared<const std::vector<Row>>(std::move(rows));
  PublishRows(RowKindOf<Row>, kept, kept->data(), kept->size());
}
template <class Row>
std::vector<Row> RowsIn(const PlainTable<Row>& table) {
  return {table.begin(), table.end()};
}

class Promises : public testing::Test {
 protected:
  Promises() {
    LoadTables();
    Cards = RowsIn(CharacterCardMap), Looks = RowsIn(CharacterSeriesAppearanceMap), Tags = RowsIn(TagGroupMap);
    // One card of each series, and two more of the first series: strong and without skills.
    for (const SeriesModel& series : SeriesMap) AddCard(series.SeriesId);
    AddCard(1), AddCard(1);
    Publish(Looks);
    Teach(0, 1);
    Carry(0, 0);
  }
  // A copy of a card, with a look of its own.
  void AddCard(int series) {
    for (const CharacterCardModel& row : CharacterCardMap) {
      const auto& look = CharacterSeriesAppearanceMap.OrFirst(row.CharacterAppearanceId);
      if (row.ReleaseAt.empty() || CharacterSeriesMap.OrFirst(look.CharacterSeriesId).SeriesId != series) continue;
      if (!Copied.insert(row.CharacterCardId).second) continue;
      const int id = FirstId + int(Team.size());
      Looks.push_back(look);
      Looks.back().CharacterAppearanceId = Looks.back().TagGroupId = id;
      Cards.push_back(row);
      Cards.back().CharacterCardId = Cards.back().CharacterAppearanceId = id;
      Cards.back().AbilityId1 = Cards.back().AbilityId2 = 0;
      Cards.back().ReleaseAt.clear();
      auto card = std::make_shared<Card>(CreateCharacter({.CardId = id, .Level = 60}));
      card->ObjectCd = std::to_string(id);
      Team.push_back(std::move(card));
      return;
    }
  }
  // The first card of the team gets this skill.
  void Teach(int abilityId, int level) {
    FindBy(Cards, &CharacterCardModel::CharacterCardId, FirstId)->AbilityId1 = abilityId;
    Publish(Cards);
    Team[0]->AbilityLevel1 = level;
  }
  // The first ones of the team carry this tag skill.
  void Carry(int tagId, std::size_t carriers) {
    auto rows = Tags;
    for (std::size_t i = 0; i < Team.size(); ++i) rows.push_back({FirstId + int(i), i < carriers ? tagId : 0});
    Publish(rows);
  }

  std::vector<UpdatedCharacterStatusContext> Effects(int episode = -1, bool isOutGame = false) const {
    Formation formation{.QuestEpisodeId = episode, .IsOutGame = isOutGame};
    for (const auto& card : Team) formation.Characters.push_back({card.get()});
    return ComputePassiveEffects(formation);
  }

  // The values of a card before and after an effect, in the units of the texts.
  static std::map<Parameter, std::pair<double, double>> ValuesOf(const CharacterStatusContext& before,
                                                                 const CharacterStatusContext& after) {
    return {{Hp, {before.Hp, after.Hp}},
            {Atk, {before.Atk, after.Atk}},
            {Def, {before.Def, after.Def}},
            {BoostScale, {before.BoostGaugeScaleFactor, after.BoostGaugeScaleFactor}},
            // The gauge's duration grows as its speed falls.
            {BoostTime,
             {before.BoostGaugeDuration, 2.0 * before.BoostGaugeDuration - double(before.BoostGaugeDuration) *
                                                                               before.BoostGaugeDuration /
                                                                               after.BoostGaugeDuration}},
            {NormalAttackDamage, {100, 100 * after.NormalAttack.Rate}},
            {DashAttackDamage, {100, 100 * after.DashAttack.Rate}},
            {StronAttackDamage, {100, 100 * after.StrongAttack.Rate}},
            {SpecialAttackDamage, {100, 100 * after.SpecialAttack.Rate}},
            {OverdriveAttackDamage, {100, 100 * after.OverDriveAttack.Rate}}};
  }

  // Checks that exactly the cards that the text names get the effect, with the amount in the text.
  void Hold(const std::string& text, const std::vector<UpdatedCharacterStatusContext>& effects,
            const std::set<const Card*>& owners) {
    const Promise promise = Read(text);
    for (const UpdatedCharacterStatusContext& effect : effects) {
      const std::string& series = SeriesMap.OrFirst(effect.Character->CharacterSeriesMaster().SeriesId).SeriesShortName;
      const bool isMeant = promise.Whom == Promise::All ||
                           (promise.Whom == Promise::Owner && owners.contains(effect.Character)) ||
                           (promise.Whom == Promise::Series && series == promise.Name);
      for (const auto& [parameter, values] : ValuesOf(effect.Before, effect.After)) {
        const auto [before, after] = values;
        double gain = isMeant && promise.What.contains(parameter) ? promise.Number : 0;
        if (promise.IsShare) gain *= (promise.IsOfGiver ? double((*owners.begin())->Stats().Atk) : before) / 100;
        EXPECT_NEAR(after - before, gain, 1 + before / 500) << text << ": " << series << ' ' << int(parameter);
      }
    }
  }

  App Game{{.ByHand = true}};
  App::Scope Scope{Game};
  static constexpr int FirstId = 90000;
  std::vector<std::shared_ptr<Card>> Team;
  std::set<int> Copied;
  std::vector<CharacterCardModel> Cards;
  std::vector<CharacterSeriesAppearanceModel> Looks;
  std::vector<TagGroupModel> Tags;
};

TEST_F(Promises, PassiveSkills) {
  for (const AbilityModel& row : AbilityMap) {
    for (const int level : {1, 10}) {
      Teach(row.AbilityId, level);
      const std::string text = Team[0]->Ability1().Description();
      if (Read(text).Whom != Promise::Foes) {
        Hold(text, Effects(), {Team[0].get()});
        continue;
      }
      // Effects that only work in a fight.
      BuiltBattle battle;
      CharacterParameters owner = ParametersOf(*Team[0]);
      owner.Abilities = {{{row.AbilityId, level}, {}}};
      AddFighter(battle, 0, owner);
      AddFighter(battle, 1, ParametersOf(*Team[1]));
      AimAbilities(battle);
      const AbilityData& seen = battle.Start->Teams[0][0].Abilities.at(0);
      const Promise promise = Read(text);
      EXPECT_EQ(seen.Receivers & 0x1ffff, 0x10000u) << text;  // fighters of the other side
      EXPECT_NEAR(-100 * seen.Attack, promise.What.contains(Atk) ? promise.Number : 0, 0.01) << text;
      EXPECT_NEAR(-100 * seen.Defense, promise.What.contains(Def) ? promise.Number : 0, 0.01) << text;
      std::smatch share;
      const std::string condition = text.substr(0, text.size() - Said(text).size());
      const double threshold =
          std::regex_search(condition, share, std::regex("([0-9]+)%")) ? std::stod(share[1]) : 50;  // 半分
      EXPECT_NEAR(100 * seen.Threshold, threshold, 0.01) << text;
      EXPECT_EQ(seen.When, Has(condition, "以上") ? AbilityData::HpUpper : AbilityData::HpUnder) << text;
    }
  }
}

// The team screens show the same effects that the fight applies.
TEST_F(Promises, PassiveSkillsCountWhereTeamsAreFormed) {
  for (const AbilityModel& row : AbilityMap) {
    Teach(row.AbilityId, 10);
    const auto shown = Effects(-1, true), fights = Effects();
    for (std::size_t i = 0; i < fights.size(); ++i)
      EXPECT_EQ(shown[i].After.TotalPower, fights[i].After.TotalPower) << row.AbilityDescription;
  }
}

// For example "8回の連撃で、攻撃力の461.5%のダメージ", and the additional effects.
TEST_F(Promises, ActiveSkillsAndOverdrives) {
  std::smatch number;
  for (const CharacterCardModel& row : CharacterCardMap) {
    for (const int level : {1, 6, 10}) {
      Card card = CreateCharacter({.CardId = row.CharacterCardId,
                                   .Level = 70 / level,
                                   .SpecialAttack = row.SpecialAttackId > 0 ? level : 0,
                                   .OverdriveAttack = row.OverdriveAttackId > 0 ? level : 0});
      BuiltBattle battle;
      AddFighter(battle, 0, ParametersOf(card));
      for (const AttackData& attack : battle.Start->Teams[0][0].Attacks) {
        const bool isSkill = attack.Type == AttackType::SkillAttack;
        if (attack.Motion != 1 || (!isSkill && attack.Type != AttackType::BurstAttack)) continue;
        const auto held = isSkill ? card.SpecialAttack() : card.OverdriveAttack();
        if (!held) continue;
        const std::string text = isSkill ? card.TransformSpecialAttackDescription() : card.OverdriveDescription();
        ASSERT_TRUE(std::regex_search(text, number, std::regex("攻撃力の([0-9.]+)%"))) << text;
        EXPECT_NEAR(attack.Damage / 10, std::stod(number[1]), 0.01) << text;
        const int hits = std::regex_search(text, number, std::regex("([0-9]+)回の連撃")) ? std::stoi(number[1]) : 1;
        EXPECT_EQ(held->AttackMaster->HitCount, hits) << text;
        if (!held->AddSkillMaster) continue;
        const std::string more = held->Description();
        const Promise promise = Read(more);
        EXPECT_EQ(attack.Added.OnFoe, promise.Whom == Promise::Foes) << more;
        for (const auto& [parameter, change] :
             {std::pair(Atk, attack.Added.Attack), std::pair(Def, attack.Added.Defense),
              std::pair(BoostScale, attack.Added.Gauge)})
          EXPECT_NEAR(std::abs(change) * 100, promise.What.contains(parameter) ? promise.Number : 0, 0.01) << more;
      }
    }
  }
}

// Skills reach the opponent from one end of the arena to the other, with the number of hits in the text.
TEST_F(Promises, ActiveSkillsReachWhomTheySay) {
  for (const CharacterCardModel& row : CharacterCardMap) {
    const Card card = CreateCharacter({.CardId = row.CharacterCardId, .Level = 40, .SpecialAttack = 5});
    if (!card.SpecialAttack()) continue;
    BuiltBattle built;
    for (const int side : {0, 1}) AddFighter(built, side, ParametersOf(card));
    built.Start->Teams[0][0].Ai.Response = built.Start->Teams[1][0].Ai.Response = 0;
    built.Start->Teams[1][0].MaxHp = 1'000'000;
    Battle battle(built.Start);
    for (int step = 0; step < 1000; ++step) Step(battle, {});  // until the skill is ready
    battle.Fighters[0].X = -10, battle.Fighters[1].X = 10;
    int hits = 0;
    for (int step = 0; step < 100; ++step) {
      Step(battle, {.Commands = {step == 0 ? CmdType::Skill : CmdType::None, CmdType::None}});
      hits += int(std::ranges::count(battle.Events, Event::Struck, &Event::What));
    }
    EXPECT_EQ(hits, card.SpecialAttack()->AttackMaster->HitCount) << row.CharacterCardId;
    EXPECT_EQ(card.SpecialAttack()->Range(), "全範囲") << row.CharacterCardId;
  }
}

// A card with a higher スピード reaches its opponent sooner.
TEST_F(Promises, Speed) {
  std::map<int, float> dashes;
  for (const CharacterCardModel& row : CharacterCardMap) {
    const Card card = CreateCharacter({.CardId = row.CharacterCardId, .Level = 1});
    BuiltBattle battle;
    AddFighter(battle, 0, ParametersOf(card));
    dashes.emplace(card.CharacterSeriesAppearanceMaster().Speed, battle.Start->Teams[0][0].StepSpeeds.back());
  }
  EXPECT_GT(dashes.size(), 1u);
  EXPECT_TRUE(std::ranges::is_sorted(dashes | std::views::values, std::less_equal()));  // all speeds are different
}

TEST_F(Promises, TagSkills) {
  for (const TagModel& tag : TagMap) {
    std::smatch count;
    ASSERT_TRUE(std::regex_search(tag.TagDescription, count, std::regex("(.+?)(の仲間)?が([0-9]+)人いると")));
    const std::size_t needed = std::stoul(count[3]);
    for (std::size_t carriers = 1; carriers <= 5; ++carriers) {
      std::set<const Card*> owners;
      for (std::size_t i = 0; i < carriers; ++i) owners.insert(Team.at(i).get());
      Carry(tag.TagId, carriers);
      if (carriers >= needed)
        Hold(tag.TagDescription, Effects(), owners);
      else
        for (const auto& effect : Effects()) EXPECT_EQ(effect.After.TotalPower, effect.Before.TotalPower);
    }
    // A skill named after a place belongs to all characters who live there, and only to them.
    if (!count[2].matched) continue;
    for (const CharacterCardModel& row : CharacterCardMap) {
      if (row.ReleaseAt.empty()) continue;
      const Card card = CreateCharacter({.CardId = row.CharacterCardId, .Level = 1});
      EXPECT_EQ(std::ranges::count(card.TagModels(), tag.TagId, &TagModel::TagId) > 0,
                SeriesMap.OrFirst(card.CharacterSeriesMaster().SeriesId).SeriesShortName == count[1])
          << tag.TagName << ' ' << row.CharacterCardId;
    }
  }
}

TEST_F(Promises, BonusesOfQuests) {
  std::set<int> seen;
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    if (!seen.insert(episode.QuestDetailId).second) continue;
    const auto effects = Effects(episode.QuestEpId);
    const auto rows = DescribePassiveEffects(effects);
    if (rows.empty())
      for (const auto& effect : effects) EXPECT_EQ(effect.After.TotalPower, effect.Before.TotalPower);
    else
      Hold(rows.front().Name, effects, {});
  }
}

// In the first week of a month.
TEST_F(Promises, BonusesOfLeagues) {
  for (const auto league : {MiscEnums::LeagueType::ALeague, MiscEnums::LeagueType::SLeague}) {
    for (const LeagueEventModel& event : LeagueEventMap.Find(league)) {
      const DateTime begin = App::Get<ServerTimer>().Parse(event.ReleaseAt);
      App::Get<ServerTimer>().SetServerTime(FormatDate(begin + std::chrono::hours(1), ServerDateFormat));
      Formation formation{.League = league};
      for (const auto& card : Team) formation.Characters.push_back({card.get()});
      const auto effects = ComputePassiveEffects(formation);
      const auto rows = DescribePassiveEffects(effects);
      ASSERT_FALSE(rows.empty()) << event.EventId;
      Hold(rows.front().Name, effects, {});
    }
  }
}

// The hints and the guide are right for every weapon and every card.
TEST_F(Promises, Lessons) {
  for (const CharacterCardModel& row : CharacterCardMap) {
    const Card card = CreateCharacter({.CardId = row.CharacterCardId, .Level = 1});
    BuiltBattle battle;
    AddFighter(battle, 0, ParametersOf(card));
    const auto holds = [&](AttackType type, int motion, auto test) {
      return std::ranges::any_of(battle.Start->Teams[0][0].Attacks, [&](const AttackData& attack) {
        return attack.Type == type && attack.Motion == motion && test(attack);
      });
    };
    EXPECT_TRUE(holds(AttackType::NormalAttack, 3, [](const auto& blow) {
      return blow.LastReaction == DamageType::HitOver;
    })) << row.CharacterCardId;
    EXPECT_TRUE(holds(AttackType::ChargeAttack, 1, [](const auto& blow) { return blow.GuardRate >= 1; }));
    if (row.CharacterCardId >= FirstId) continue;  // the team has no skills of its own
    const int skills =
        int(row.AbilityId1 > 0) + (row.AbilityId2 > 0) + (row.AbilityId3 > 0) + (row.SpecialAttackId > 0);
    for (const SkillBonusModel& bonus : SkillBonusMap.Find(row.SkillBonusId))
      EXPECT_LE(bonus.OpenLevel, skills * MaxSkillLevel) << row.CharacterCardId;
  }
}

TEST_F(Promises, Items) {
  for (const ItemModel& row : ItemMap) {
    const std::string& text = row.ItemText;
    std::smatch number;
    const bool hasNumber = std::regex_search(text, number, std::regex("([0-9]+)(時間ク|回多く|つ回復)"));
    if (row.ItemId == ItemConst::PlaySubscription) EXPECT_EQ(number[1], std::to_string(FreeHours())) << text;
    if (row.ItemId == ItemConst::CreditRecovery) EXPECT_EQ(number[1], "1") << text;
    if (int(row.BattleItemType) < 1) continue;
    for (int sheet = 1; sheet <= 5; ++sheet) {  // the sheet that the mark's difficulty belongs to
      const int difficulty = LimitBreakMap.Find(1, sheet)[0].QuestDifficulty;
      EXPECT_EQ(Has(text, Format("シート{0}の", sheet)), int(row.BattleItemType) == 6 + difficulty) << text;
    }
    const UserItemModel item{.ItemId = row.ItemId};
    Formation formation{.Items = {&item}};
    for (const auto& card : Team) formation.Characters.push_back({card.get()});
    for (const auto& effect : ComputePassiveEffects(formation)) {
      EXPECT_EQ(effect.After.Hp > effect.Before.Hp, Has(text, "体力が上がる")) << text;
      EXPECT_EQ(effect.After.Atk > effect.Before.Atk, Has(text, "攻撃力が上がる")) << text;
      EXPECT_EQ(effect.After.Def > effect.Before.Def, Has(text, "守備力が上がる")) << text;
      EXPECT_EQ(effect.After.GaugeBonus > 0, Has(text, "ゲージがたまる")) << text;
    }
    if (hasNumber) EXPECT_EQ(std::stoi(number[1]), row.Value) << text;
  }
}

// "2倍" doubles the amount, "1冊多い" adds one.
TEST_F(Promises, Campaigns) {
  for (const CampaignModel& campaign : CampaignMap) {
    if (campaign.CampaignType == CampaignEnums::Type::QuestMarcaUp)  // also applies to a quest's rewards
      EXPECT_FLOAT_EQ(ItemRate({&campaign}, ItemConst::MarkaId, {}) * 1000, float(campaign.CampaignValue));
    for (const std::string& text : {TitleOf(campaign), DescriptionOf(campaign)}) {
      std::smatch number;
      if (std::regex_search(text, number, std::regex("([0-9.]+)倍")))
        EXPECT_NEAR(std::stod(number[1]) * 1000, campaign.CampaignValue, 0.1) << text;
      if (!std::regex_search(text, number, std::regex("([0-9]+)冊"))) continue;
      for (const QuestEpModel& episode : QuestEpisodeMap) {
        const QuestSeriesModel& series =
            QuestSeriesMap.OrFirst(QuestStoryMap.OrFirst(episode.QuestStoryId).QuestSeriesId);
        if (series.QuestCategory != campaign.TargetQuestCategory) continue;
        for (const auto& reward : QuestClearRewardMap.Find(episode.QuestClearRewardGroupId)) {
          if (reward.ContentType != ContentType::Item || reward.ContentId != campaign.TargetItem) continue;
          EXPECT_EQ(Raise(reward.Amount, float(campaign.CampaignValue) / 1000) - reward.Amount, std::stoi(number[1]))
              << text << ' ' << episode.QuestEpId;
        }
      }
    }
  }
}

TEST_F(Promises, Missions) {
  const std::regex any("[0-9]+");
  for (const MissionModel& mission : MissionMap) {
    const std::string& text = mission.MissionDescription;
    for (std::sregex_iterator number(text.begin(), text.end(), any), end; number != end; ++number) {
      const int told = std::stoi(number->str());
      EXPECT_TRUE(told == mission.MissionCount || told == mission.MissionCondition) << text;
    }
  }
}

// The texts about where an item can be found, and how many days a sheet of gifts lasts.
TEST_F(Promises, WhereAndHowLong) {
  for (const CustomizeItemModel& item : CustomizeItemModels) {
    const auto isIt = [&](const auto& row) {
      return row.ContentType == ContentType::Customized && row.ContentId == item.CustomizeItemId;
    };
    std::set<std::string> ways;
    for (const ExchangeShopModel& shop : ExchangeShopMap) {
      if (std::ranges::any_of(ExchangeShopProductMap.Find(shop.ExchangeShopId), isIt))
        ways.insert(shop.ExchangeShopName);
    }
    if (std::ranges::any_of(MissionMap, isIt)) ways.insert("ミッションの報酬");
    if (ways.empty()) ways = {"はじめから", "はじめてのプレゼント"};
    EXPECT_TRUE(ways.contains(item.GetRouteText)) << item.CustomizeName;
  }
  // The button of an exchange shop leads to the quests that give its medals.
  using enum TransitionEnums::TransitionTo;
  for (const ExchangeShopModel& shop : ExchangeShopMap) {
    if (shop.Transition != EventQuest && shop.Transition != FreeQuest) continue;
    EXPECT_TRUE(std::ranges::any_of(QuestEpisodeMap, [&](const QuestEpModel& episode) {
      const QuestEnums::Category category =
          QuestSeriesMap.OrFirst(QuestStoryMap.OrFirst(episode.QuestStoryId).QuestSeriesId).QuestCategory;
      return (category == QuestEnums::Category::FreeQuest) == (shop.Transition == FreeQuest) &&
             std::ranges::count(QuestClearRewardMap.Find(episode.QuestClearRewardGroupId), shop.MedalId,
                                &QuestClearRewardGroupModel::ContentId) > 0;
    })) << shop.ExchangeShopName;
  }
  for (const LoginBonusModel& sheet : LoginBonusMap) {
    for (const auto& [words, days] : {std::pair("五日間", 5), std::pair("七日間", 7)})
      if (Has(sheet.LoginBonusName, words)) EXPECT_EQ(MaxDayOf(sheet.LoginBonusId), days) << sheet.LoginBonusName;
  }
}

// Amounts such as "金の修行書×5" in a pack's name or description match its content.
TEST_F(Promises, Packs) {
  const std::regex part("([^\n]+)×([0-9,]+)"), between("、|。|と|　");
  for (const ShopModel& pack : ShopMap) {
    const std::string text = std::regex_replace(pack.ShopName + "、" + pack.ShopDescription, between, "\n");
    for (std::sregex_iterator told(text.begin(), text.end(), part), end; told != end; ++told) {
      const auto contents = ShopGroupMap.Find(pack.ShopGroupId);
      EXPECT_TRUE(std::ranges::any_of(contents,
                                      [&](const ShopGroupModel& one) {
                                        return one.ContentAmount == std::stoi(Replace((*told)[2], ",", "")) &&
                                               Has(DefineNameFrom(one.ContentType, one.ContentId), (*told)[1].str());
                                      }))
          << pack.ShopName << ": " << told->str();
    }
  }
}

// Cards that a gacha's text names, or its page marks as ピックアップ, have a higher rate.
TEST_F(Promises, Banquets) {
  for (const GachaRow& gacha : GachaRows()) {
    for (const GachaWare& ware : gacha.Wares) {
      if (!Has(ware.Appeal, "確定")) continue;
      const auto chances = ChancesOf(gacha, ware.Sure);
      const auto least = Has(ware.Appeal, "SR+") ? CharacterEnums::Rarity::SRPlus : CharacterEnums::Rarity::SR;
      EXPECT_TRUE(std::ranges::all_of(chances, [&](const CardChance& one) { return one.Rarity >= least; })) << ware.Id;
    }
    const auto chances = ChancesOf(gacha);
    for (const CardChance& one : chances) {
      const bool isHost = std::ranges::count(gacha.Hosts, one.CardId) > 0;
      const std::string name = CreateCharacter({.CardId = one.CardId, .Level = 1}).CharacterMaster().CharacterShortName;
      if (!isHost) continue;
      EXPECT_TRUE(Has(gacha.Detail, name)) << gacha.Name << ' ' << name;
      for (const CardChance& other : chances) {
        if (other.Rarity == one.Rarity && std::ranges::count(gacha.Hosts, other.CardId) == 0)
          EXPECT_GT(one.Share, other.Share) << gacha.Name;
      }
    }
  }
}

}  // namespace
