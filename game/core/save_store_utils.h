// The game's entries in the save store of this device.
#pragma once

namespace SaveStoreKeyConst {
// These belong to the account. Clearing the storage keeps them.
inline constexpr const char* ES_UserDiaplayId = "ES_UserDiaplayId";
inline constexpr const char* ES_UserName = "ES_UserName";
inline constexpr const char* ES_PrivacyPolicy = "ES_PrivacyPolicy";  // "1": accepted
// The reminders that the player wants.
inline constexpr const char* ES_LocalNotification = "ES_LocalNotification";
}  // namespace SaveStoreKeyConst

bool IsPrivacyPolicyConfirmed();

// Whether the scene before or after an episode has been played.
bool IsPlayedPrologue(int episodeId);
void SavePlayedPrologue(int episodeId);
bool IsPlayedEpilogue(int episodeId);
void SavePlayedEpilogue(int episodeId);

// Called when another account begins on this device: it sees all scenes, notices and lessons again.
void ForgetWhatWasTold();

// Forgets all but the account and its consent.
void SaveStoreClear();
