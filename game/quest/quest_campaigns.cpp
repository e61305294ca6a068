#include "game/quest/quest_campaigns.h"

#include <algorithm>
#include <set>

#include "game/core/display_texts.h"
#include "game/gui/dialogs.h"
#include "game/master/reward_rows.h"

namespace {

bool IsForQuests(const CampaignModel& campaign) {
  return campaign.CampaignType <= CampaignEnums::Type::QuestInspireRateUp && IsLive(campaign);
}

// A campaign that names no quests counts for all.
bool Covers(const CampaignModel& campaign, QuestEnums::Category category, int seriesId) {
  if (!IsForQuests(campaign)) return false;
  if (campaign.TargetQuestSeriesId > 0) return seriesId == campaign.TargetQuestSeriesId;
  return int(campaign.TargetQuestCategory) < 1 || campaign.TargetQuestCategory == category;
}

}  // namespace

bool HasQuestCampaign(QuestEnums::Category category) {
  return std::ranges::any_of(CampaignMap, [=](const CampaignModel& one) { return Covers(one, category, 0); });
}

bool HasQuestCampaign(const QuestSeriesModel& series) {
  return std::ranges::any_of(
      CampaignMap, [&](const CampaignModel& one) { return Covers(one, series.QuestCategory, series.QuestSeriesId); });
}

int WithCampaigns(int value, const QuestSeriesModel& series, CampaignEnums::Type kind) {
  for (const CampaignModel& one : CampaignMap) {
    if (one.CampaignType == kind && Covers(one, series.QuestCategory, series.QuestSeriesId))
      value = int(std::int64_t(value) * std::clamp(one.CampaignValue, 1000, 10000) / 1000);
  }
  return value;
}

std::string CampaignsOf(const QuestSeriesModel& series) {
  std::string titles;
  std::set<CampaignEnums::Type> kinds;
  for (const CampaignModel& one : CampaignMap) {
    if (Covers(one, series.QuestCategory, series.QuestSeriesId) && kinds.insert(one.CampaignType).second)
      titles += (titles.empty() ? "" : "　") + one.Title;
  }
  return titles;
}

Task<> TellCampaigns() {
  std::string text;
  for (const CampaignModel& campaign : CampaignMap) {
    if (IsLive(campaign)) text += campaign.Title + "\n" + campaign.Description + "\n\n";
  }
  return Tell("キャンペーン", text.empty() ? "開催中のキャンペーンはありません。" : text);
}
