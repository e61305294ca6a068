// The title's requests, which need no login.
#pragma once
#include "engine/scene/app.h"
#include "game/master/title_rows.h"

class TitleManager : public Manager {
 public:
  // Stores the version that the server expects. False when the request failed.
  Task<bool> CheckAppVersion();
  // Ends when there is no maintenance. During one, the answer opens a new notice and this task never ends.
  Task<> CheckMaintenance();
  // False after a failure that the player has read.
  Task<bool> RequestSendEmail(std::string subject, std::string address, std::string text);
};

// Picks the character that speaks the title; 0 when the row lists none.
int GetTitleVoiceCharacterIdAtRandom(const TitleModel& title);
