// Members of a guild fight for each other's cards: who calls for help, who answers, and what both get.
#pragma once
#include "engine/base/date.h"
#include "server/guilds.h"

// Those of others that can still be answered, and those of the day that the reader has answered.
std::vector<GuildOfferModel> OffersFor(World& world, const Guild& guild, const std::string& reader);
const LimitBreakModel* PanelOf(World& world, const Relief& relief);  // or null
// Nobody can answer it any more. Who has helped still reads of it until its day has passed.
bool IsOver(World& world, const Guild& guild, const Relief& relief);
// Null when its day has passed.
Relief* FindRelief(World& world, Guild& guild, const Relief& named);

// The call stands in the chat, and for a day in the list.
void CallForHelp(World& world, Guild& guild, const std::string& user, const UserCharacterModel& card,
                 const LimitBreakModel& panel, DateTime at);
// Somebody has won for the card.
void NoteHelp(World& world, Guild& guild, Relief& relief, const Account& helper, const std::vector<int>& items = {});

// Residents answer the players' calls, and call themselves.
void StirReliefs(World& world, Guild& guild);
