// Campaigns increase experience, items or chances for a while. Client and server use the same functions.
#pragma once
#include <span>

#include "game/master/card_rows.h"
#include "game/master/quest_rows.h"
#include "game/master/reward_rows.h"

using Campaigns = std::vector<const CampaignModel*>;

Campaigns RunningCampaigns();
Campaigns CampaignsOf(const QuestSeriesModel& series);  // those that count in this series
Campaigns CampaignsOf(MiscEnums::LeagueType league);
Campaigns TrainingCampaigns();
// A fight or training keeps the campaigns with which it started. They are stored by their ids.
std::vector<int> IdsOf(const Campaigns& campaigns);
Campaigns CampaignsWith(const std::vector<int>& ids);
bool HasCampaign(QuestEnums::Category category);  // in an open series of this category

// The sum of the campaigns' factors; 1 when there are none.
float RateOf(const Campaigns& campaigns, CampaignEnums::Type kind);
float CardExpRate(const Campaigns& campaigns,
                  const CharacterCardModel& card);  // some campaigns are limited to certain cards
using CardRows = std::vector<const CharacterCardModel*>;
float ItemRate(const Campaigns& campaigns, int itemId, const CardRows& fighters);
// The additional per cent of a series' items that this card brings; 0: none.
int DropBonusOf(const CharacterCardModel& card, const QuestSeriesModel& series);
int DropBonusOf(const CharacterCardModel& card);  // in any running campaign
int Raise(int value, float rate);

std::string EndOf(const CampaignModel& campaign);  // that of its quests if it has none; may be empty
std::string TitleOf(const CampaignModel& campaign);
std::string DescriptionOf(const CampaignModel& campaign);
std::string ToCampaignTypeString(CampaignEnums::Type type);  // the feature in which it counts
std::string RateText(float rate);                            // such as "1.5倍"; empty for 1
std::string MarksOf(const Campaigns& campaigns);             // what they increase for all cards, each with its factor
