// Campaigns give more of something for a while. The marks on the screens, what the results tell and what the server
// gives follow the same rules.
#pragma once
#include <span>

#include "game/master/card_rows.h"
#include "game/master/quest_rows.h"
#include "game/master/reward_rows.h"

using Campaigns = std::vector<const CampaignModel*>;

Campaigns RunningCampaigns();
Campaigns CampaignsOf(const QuestSeriesModel& series);  // those that count in its quests
Campaigns CampaignsOf(MiscEnums::LeagueType league);
Campaigns TrainingCampaigns();
bool HasCampaign(QuestEnums::Category category);  // in one of its series that take place now

// How many times as much they give; their rates add up. 1 without any.
float RateOf(const Campaigns& campaigns, CampaignEnums::Type kind);
float CardExpRate(const Campaigns& campaigns, const CharacterCardModel& card);  // some are for certain cards only
using CardRows = std::vector<const CharacterCardModel*>;
float ItemRate(const Campaigns& campaigns, int itemId, const CardRows& fighters);
// How many per cent more a card brings of what is collected in a series. 0: nothing special.
int DropBonusOf(const CharacterCardModel& card, const QuestSeriesModel& series);
int Raise(int value, float rate);

std::string EndOf(const CampaignModel& campaign);  // its own, or that of its quests; empty when it stays
std::string TitleOf(const CampaignModel& campaign);
std::string DescriptionOf(const CampaignModel& campaign);
std::string ToCampaignTypeString(CampaignEnums::Type type);  // where it counts
std::string RateText(float rate);                            // "1.5倍"; empty without a campaign
std::string MarksOf(const Campaigns& campaigns);             // all that they raise for everybody, each with its rate
