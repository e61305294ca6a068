// What the game keeps in the save store of this device.
#pragma once

namespace SaveStoreKeyConst {
// Of the account that this device logs in to. They outlive a clearing of the storage.
inline constexpr const char* ES_UserDiaplayId = "ES_UserDiaplayId";
inline constexpr const char* ES_UserName = "ES_UserName";
inline constexpr const char* ES_PrivacyPolicy = "ES_PrivacyPolicy";  // "1": accepted
// Which reminders are wanted.
inline constexpr const char* ES_LocalNotification = "ES_LocalNotification";
}  // namespace SaveStoreKeyConst

bool IsPrivacyPolicyConfirmed();

// Whether the scene before or after an episode has been played.
bool IsPlayedPrologue(int episodeId);
void SavePlayedPrologue(int episodeId);
bool IsPlayedEpilogue(int episodeId);  // not asked yet: an epilogue follows each win that earns it
void SavePlayedEpilogue(int episodeId);

// Called when another account begins on this device: it sees all scenes and notices again.
void ForgetWhatWasTold();

// Forgets all but the account and its consent.
void SaveStoreClear();
