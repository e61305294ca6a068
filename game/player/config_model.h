#pragma once

#include "engine/base/record.h"

// The player's settings. Volumes go from 0 to 100.
struct ConfigModel {
  RECORD((int, GameQuality, "gameQuality"), (int, AdvTextSpeed, "advTextSpeed"),
         (bool, IsVoiceDownload, "isVoiceDownload"), (int, VoiceVolume, "voiceVolume"), (int, BgmVolume, "bgmVolume"),
         (int, SeVolume, "seVolume"), (bool, IsReceiveOfficialNotice, "isReceiveOfficialNotice"),
         (bool, IsReceiveCreditNotice, "isReceiveCreditNotice"), (bool, IsReceiveEventNotice, "isReceiveEventNotice"))

  // Before the server has told any.
  static ConfigModel DefaultConfig() {
    return {.IsVoiceDownload = true,
            .VoiceVolume = 50,
            .BgmVolume = 50,
            .SeVolume = 50,
            .IsReceiveOfficialNotice = true,
            .IsReceiveCreditNotice = true,
            .IsReceiveEventNotice = true};
  }
};
