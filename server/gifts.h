// What the server gives: at once, or through the present box.
#pragma once
#include "game/rewards/contents.h"
#include "server/endpoints.h"

// Gives the content and tells of it in the answer. False when the player has no room for it.
bool Give(Visit& visit, const ContentContextModel& content, UserResponse& answer);
std::shared_ptr<PresentModel> SendPresent(Account& player, const ContentContextModel& content, std::string message);

// What waits: presents, and rewards of missions.
UserNoticesModel NoticesOf(Account& player);
// A call of the player, or a battle won, may count for missions.
void CountMissions(Account& player, const std::string& call);

void WelcomeGifts(Account& player, const Account& newcomer);
void AddGiftEndpoints(Endpoints& endpoints);
