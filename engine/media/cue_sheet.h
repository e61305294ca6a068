// A cue sheet: one file with named sounds. It is a record, so a damaged file is refused as a whole.
#pragma once
#include "engine/base/record.h"

struct Cue {
  // `Sound` is a whole sound file (Ogg Vorbis or Opus). Music goes on at its tag LOOPSTART; without one, from the
  // start.
  RECORD((std::string, Name, "name"), (float, Seconds, "seconds"), (std::string, Sound, "sound"))
};

struct CueSheet {
  RECORD((std::vector<Cue>, Cues, "cues"))
};
