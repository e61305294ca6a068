#include "game/rewards/campaigns.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <set>

#include "engine/base/format.h"
#include "game/card/target_groups.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/master/reward_rows.h"
#include "game/quest/quest_rules.h"

using enum CampaignEnums::Type;
using QuestEnums::Category;

namespace {

constexpr int In(std::initializer_list<Category> categories) {
  int set = 0;
  for (const Category one : categories) set |= 1 << int(one);
  return set;
}

// The quest categories in which each kind of campaign counts.
struct Scope {
  CampaignEnums::Type Kind;
  int Categories;
};
constexpr Scope Scopes[] = {
    {QuestMarcaUp, In({Category::MainStory, Category::FreeQuest})},
    {QuestPlayerExpUp, In({Category::MainStory, Category::FreeQuest})},
    {QuestCharacterExpUp, In({Category::FreeQuest})},
    {QuestRewardItemDropNumUp, In({Category::MainStory, Category::FreeQuest, Category::Event_Descendent,
                                   Category::Event_Medal, Category::Event_Challenge})},
    {QuestCardDropRateUp, In({Category::Event_Descendent})},
    {QuestInspireRateUp, In({Category::MainStory, Category::FreeQuest, Category::Event_Descendent})}};

Category CategoryOf(const CampaignModel& campaign) {
  if (int(campaign.TargetQuestCategory) > 0) return campaign.TargetQuestCategory;
  const QuestSeriesModel* series = QuestSeriesMap.Find(campaign.TargetQuestSeriesId);
  return series ? series->QuestCategory : Category::None;
}

// Whether a campaign counts in a series. One for a main series counts in all of them. So does one for an event's items
// in all events of its category, unless it is limited to certain cards.
bool Counts(const CampaignModel& campaign, const QuestSeriesModel& series) {
  const auto scope = std::ranges::find(Scopes, campaign.CampaignType, &Scope::Kind);
  const Category category = CategoryOf(campaign);
  if (scope == std::end(Scopes) || category != series.QuestCategory || !(scope->Categories & In({category})))
    return false;
  if (category == Category::MainStory || campaign.TargetQuestSeriesId == series.QuestSeriesId) return true;
  return campaign.CampaignType == QuestRewardItemDropNumUp && campaign.TargetGroupId <= 0 &&
         QuestSeriesMap.Find(campaign.TargetQuestSeriesId);
}

// A campaign for a series pauses while that series is closed.
bool IsRunning(const CampaignModel& campaign) {
  if (!IsLive(campaign)) return false;  // checked first, since most rows are campaigns of other weekends
  const QuestSeriesModel* series = QuestSeriesMap.Find(campaign.TargetQuestSeriesId);
  return !series || IsOnSchedule(*series);
}

template <class Condition>
Campaigns Running(Condition counts) {
  Campaigns running;
  for (const CampaignModel& campaign : CampaignMap) {
    if (IsRunning(campaign) && counts(campaign)) running.push_back(&campaign);
  }
  return running;
}

template <class Condition>
float SumOfRates(const Campaigns& campaigns, Condition counts) {
  float rate = 0;
  for (const CampaignModel* one : campaigns) {
    if (counts(*one)) rate += std::abs(float(one->CampaignValue) / 1000);
  }
  return std::max(rate, 1.0f);
}

bool IsFor(const CampaignModel& campaign, const CharacterCardModel& card) {
  const auto cards = DefineTargetGroupContextsBy(campaign.TargetGroupId).Cards;
  return std::ranges::count(cards, card.CharacterCardId, &CharacterCardModel::CharacterCardId) > 0;
}

// Whether only certain cards bring more.
bool IsBonusOfCards(const CampaignModel& campaign) {
  return campaign.CampaignType == QuestRewardItemDropNumUp && campaign.TargetGroupId > 0;
}

int PercentageOf(const CampaignModel& campaign) { return std::abs(campaign.CampaignValue - 1000) / 10; }

std::string Filled(std::string text, const CampaignModel& campaign) {
  const QuestSeriesModel* series = QuestSeriesMap.Find(campaign.TargetQuestSeriesId);
  const ItemModel* item = ItemMap.Find(campaign.TargetItem);
  const double change = std::abs(campaign.CampaignValue - 1000) / 10.0;
  text = Replace(std::move(text), "{campaign_value}", Format("{0}", change));
  text = Replace(std::move(text), "{target_quest_series}", series ? series->QuestSeriesName : "");
  return Replace(std::move(text), "{target_item}", item ? item->ItemName : "");
}

}  // namespace

Campaigns RunningCampaigns() {
  return Running([](const CampaignModel&) { return true; });
}

Campaigns CampaignsOf(const QuestSeriesModel& series) {
  return Running([&](const CampaignModel& one) { return Counts(one, series); });
}

Campaigns CampaignsOf(MiscEnums::LeagueType league) {
  return Running([=](const CampaignModel& one) {
    return one.CampaignType == LeagueRewardItemDropNumUp && (int(one.LeagueType) < 0 || one.LeagueType == league);
  });
}

Campaigns TrainingCampaigns() {
  return Running([](const CampaignModel& one) { return one.CampaignType == TrainingExpUp; });
}

std::vector<int> IdsOf(const Campaigns& campaigns) {
  std::vector<int> ids;
  for (const CampaignModel* one : campaigns) ids.push_back(one->CampaignId);
  return ids;
}

Campaigns CampaignsWith(const std::vector<int>& ids) {
  Campaigns campaigns;
  for (const int id : ids) {
    if (const CampaignModel* one = FindBy(CampaignMap, &CampaignModel::CampaignId, id)) campaigns.push_back(one);
  }
  return campaigns;
}

bool HasCampaign(Category category) {
  return std::ranges::any_of(QuestSeriesMap, [=](const QuestSeriesModel& series) {
    return series.QuestCategory == category && IsOnSchedule(series) && !CampaignsOf(series).empty();
  });
}

float RateOf(const Campaigns& campaigns, CampaignEnums::Type kind) {
  return SumOfRates(campaigns, [=](const CampaignModel& one) { return one.CampaignType == kind; });
}

float CardExpRate(const Campaigns& campaigns, const CharacterCardModel& card) {
  return SumOfRates(campaigns, [&](const CampaignModel& one) {
    return one.CampaignType == QuestCharacterExpUp && (one.TargetGroupId < 0 || IsFor(one, card));
  });
}

float ItemRate(const Campaigns& campaigns, int itemId, const CardRows& fighters) {
  float rate = SumOfRates(campaigns, [=](const CampaignModel& one) {
    if (one.CampaignType == QuestMarcaUp) return itemId == ItemConst::MarkaId;
    return (one.CampaignType == QuestRewardItemDropNumUp || one.CampaignType == LeagueRewardItemDropNumUp) &&
           one.TargetItem == itemId && !IsBonusOfCards(one);
  });
  for (const CampaignModel* one : campaigns) {
    if (!IsBonusOfCards(*one) || one->TargetItem != itemId) continue;
    const auto count = std::ranges::count_if(fighters, [&](const auto* card) { return IsFor(*one, *card); });
    rate += float(count) * float(PercentageOf(*one)) / 100;
  }
  return rate;
}

static int DropBonusOf(const CharacterCardModel& card, const Campaigns& campaigns) {
  return Sum(campaigns,
             [&](const auto* one) { return IsBonusOfCards(*one) && IsFor(*one, card) ? PercentageOf(*one) : 0; });
}
int DropBonusOf(const CharacterCardModel& card, const QuestSeriesModel& series) {
  return DropBonusOf(card, CampaignsOf(series));
}
int DropBonusOf(const CharacterCardModel& card) { return DropBonusOf(card, RunningCampaigns()); }

int Raise(int value, float rate) { return rate > 1 ? ToInt(std::ceil(rate * float(value))) : value; }

std::string EndOf(const CampaignModel& campaign) {
  if (!campaign.CloseAt.empty()) return campaign.CloseAt;
  const QuestScheduleModel* period = RunningPeriod(campaign.TargetQuestSeriesId);
  return period ? period->CloseAt : "";
}

std::string TitleOf(const CampaignModel& campaign) { return Filled(campaign.Title, campaign); }
std::string DescriptionOf(const CampaignModel& campaign) { return Filled(campaign.Description, campaign); }

std::string ToCampaignTypeString(CampaignEnums::Type type) {
  return type == TrainingExpUp ? "修行" : type == LeagueRewardItemDropNumUp ? "蒼穹闘技祭" : "クエスト";
}

std::string RateText(float rate) { return rate > 1 ? Format("{0:F1}倍", rate) : ""; }

std::string MarksOf(const Campaigns& campaigns) {
  constexpr std::pair<CampaignEnums::Type, std::string_view> names[] = {{QuestMarcaUp, "獲得マーカ"},
                                                                        {QuestPlayerExpUp, "経験値"},
                                                                        {QuestCharacterExpUp, "カード経験値"},
                                                                        {QuestCardDropRateUp, "カード出現"},
                                                                        {QuestInspireRateUp, "ひらめき"}};
  std::vector<std::string> marks;
  const auto add = [&](std::string_view name, float rate) {
    if (rate > 1) marks.push_back(std::string(name) + RateText(rate));
  };
  for (const auto& [kind, name] : names) {
    add(name, SumOfRates(campaigns, [kind = kind](const CampaignModel& one) {
          return one.CampaignType == kind && (kind != QuestCharacterExpUp || one.TargetGroupId < 0);
        }));
  }
  std::set<int> items;
  for (const CampaignModel* one : campaigns) {
    const ItemModel* item = ItemMap.Find(one->TargetItem);
    if (item && items.insert(item->ItemId).second) add(item->ItemName, ItemRate(campaigns, item->ItemId, {}));
  }
  return Join(marks, "　");
}
