// Campaigns that give more in quests, and the marks that tell of them.
#pragma once
#include "engine/base/task.h"
#include "game/master/campaign_enums.h"
#include "game/master/quest_rows.h"

bool HasQuestCampaign(QuestEnums::Category category);
bool HasQuestCampaign(const QuestSeriesModel& series);
// What gives more in this series at the moment, one of each kind.
std::string CampaignsOf(const QuestSeriesModel& series);
int WithCampaigns(int value, const QuestSeriesModel& series, CampaignEnums::Type kind);
// Everything that gives more at the moment.
Task<> TellCampaigns();
