// Gives things to players and takes prices.
#pragma once
#include "game/master/card_rows.h"
#include "game/net/user_notices.h"
#include "game/player/contents.h"
#include "server/endpoints.h"

// Gives the content and adds it to the answer. False when the player has no room.
bool Give(CallContext& context, const ContentContextModel& content, UserResponse& answer);
// Takes the price and adds the change to the answer. Free gems are used before paid ones. False when the player has too
// little; then nothing changes.
bool Pay(CallContext& context, const ContentContextModel& price, UserResponse& answer);
// How much the player has of it. For CardFrame: the card limit.
std::int64_t Owned(const Account& player, const ContentContextModel& content);
// Creates a card with the levels in the row.
std::shared_ptr<UserCharacterModel> MakeCard(const ContentableCardModel& card);
// Adds the card to the collection. False when it is already there.
bool Discover(Account& player, int characterCardId);
std::shared_ptr<PresentModel> SendPresent(Account& player, const ContentContextModel& content, std::string message);

bool IsWaiting(const PresentModel& present);
// The player's sheet for this login bonus. Creates it if needed.
std::shared_ptr<UserLoginBonusModel> LoginBonusOf(Account& player, int id);
// Gives today's reward, once a day. Defined in login_bonus_endpoints.cpp.
void StampLoginBonus(Account& player, UserLoginBonusModel& bonus);

// Waiting presents and mission rewards, for the badges. Defined in mission_endpoints.cpp.
UserNoticesModel NoticesOf(Account& player);
// Counts a call or a won battle for the missions. Events also need their series.
bool CountMissions(Account& player, const std::string& call, int questSeriesId = 0);

// Unlocks the shop's offers for new players.
void NoteTutorialEnd(Account& player);
