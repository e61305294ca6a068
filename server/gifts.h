// What the server gives and takes: at once, or through the present box.
#pragma once
#include "game/master/card_rows.h"
#include "game/net/user_notices.h"
#include "game/rewards/contents.h"
#include "server/endpoints.h"

// Gives the content and tells of it in the answer. False when the player has no room for it.
bool Give(Visit& visit, const ContentContextModel& content, UserResponse& answer);
// Takes the price, gems given for free first, and tells of it. False, and nothing happens, when the player has too
// little.
bool Pay(Visit& visit, const ContentContextModel& price, UserResponse& answer);
// How many of it the player has; of the card frames, for how many cards there is room.
std::int64_t Owned(const Account& player, const ContentContextModel& content);
// A new card, grown as the row says.
std::shared_ptr<UserCharacterModel> MakeCard(const ContentableCardModel& card);
// The card stands in the library from now on. False when it did before.
bool Discover(Account& player, int characterCardId);
std::shared_ptr<PresentModel> SendPresent(Account& player, const ContentContextModel& content, std::string message);

bool IsWaiting(const PresentModel& present);
// The player's sheet of a login bonus, begun where there is none.
std::shared_ptr<UserLoginBonusModel> LoginBonusOf(Account& player, int id);
// The first time on a day, it gives that day's reward. In login_bonus_endpoints.cpp.
void StampLoginBonus(Account& player, UserLoginBonusModel& bonus);

// In mission_endpoints.cpp. What waits: presents, and rewards of missions.
UserNoticesModel NoticesOf(Account& player);
// A call of the player, or a battle won, may count for missions; one of an event names its series.
bool CountMissions(Account& player, const std::string& call, int questSeriesId = 0);

// From then on the shop has something for newcomers.
void NoteTutorialEnd(Account& player);
