// Calls for help within a guild.
#pragma once
#include "engine/base/date.h"
#include "server/guilds.h"

// The calls that the reader can answer, and those of today that the reader has answered.
std::vector<GuildOfferModel> OffersFor(World& world, const Guild& guild, const std::string& reader);
const LimitBreakModel* PanelOf(World& world, const Relief& relief);  // or null
// Whether the call can no longer be answered. Helpers still see it for the rest of its day.
bool IsOver(World& world, const Guild& guild, const Relief& relief);
// Null after a day.
Relief* FindRelief(World& world, Guild& guild, const Relief& named);

// Posts the call in the chat and lists it for a day.
void CallForHelp(World& world, Guild& guild, const std::string& user, const UserCharacterModel& card,
                 const LimitBreakModel& panel, DateTime at);
// A helper has won the fight.
void NoteHelp(World& world, Guild& guild, Relief& relief, const Account& helper, const std::vector<int>& items = {});

// Lets residents answer calls and make their own.
void StirReliefs(World& world, Guild& guild);
