// What the title asks of the server before anyone has logged in.
#pragma once
#include "engine/scene/app.h"
#include "game/master/title_rows.h"

class TitleManager : public Manager {
 public:
  // Takes over the version that the server expects. False when the game cannot go on.
  Task<bool> CheckAppVersion();
  // Goes on once the maintenance is over. While it lasts the answer carries a new notice, which takes over.
  Task<> CheckMaintenance();
  // True when the letter has arrived; else the player knows why not.
  Task<bool> RequestSendEmail(std::string subject, std::string address, std::string text);
};

// One of those who may call out the title; 0 when the row names nobody.
int GetTitleVoiceCharacterIdAtRandom(const TitleModel& title);
