#pragma once

namespace MissionEnums {

enum class Category : int {
  Beginner = 1,
  Daily = 2,
  Weekly = 3,
  Event = 4,
  Normal = 5,
  Premium = 6,
  PremiumInDuration = 7,
  Achievement = 8,
  League = 9,
  LeaguePremium = 10,
  LeaguePremiumInDuration = 11,
};

// The state of a mission, and what its button does.
enum class MissionButtonType : int {
  None = 1,
  Challenge = 2,  // in progress
  Receive = 3,    // the reward can be received
  Received = 4,
  Finished = 5,
  Unreleased = 6,
};

// The goals of a quest's missions.
enum class Type : int {
  DefeatedCount = 1,
  OverDriveCountGEqual = 2,
  OverDriveCountLEqual = 3,
  MaxComboCount = 4,
  SkillCountGEqual = 5,
  SkillCountLEqual = 6,
  UseFriend = 7,
  UnuseFriend = 8,
  HPGEqual = 9,
  KillByOverdrive = 10,
};

}  // namespace MissionEnums
