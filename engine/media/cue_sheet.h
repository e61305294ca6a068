// A cue sheet: one file with named sounds. It is a record, so a damaged file is refused as a whole.
#pragma once
#include "engine/base/record.h"

struct Cue {
  // `Sound` is a whole sound file (Ogg Vorbis or Opus). Music goes on at its tag LOOPSTART; without one, from the
  // start. `Sections` tells where one can come in again, in seconds.
  RECORD((std::string, Name, "name"), (float, Seconds, "seconds"), (std::string, Sound, "sound"),
         (std::vector<float>, Sections, "sections"))
};

struct CueSheet {
  RECORD((std::vector<Cue>, Cues, "cues"))
};
