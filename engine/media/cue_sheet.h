// A cue sheet: a file of named sounds. It is a record, so a damaged file is rejected as a whole.
#pragma once
#include "engine/base/record.h"

struct Cue {
  // `Sound` is a complete sound file (Ogg Vorbis or Opus). Music loops back to its tag LOOPSTART, or to the start when
  // it has none. `Sections` are the places, in seconds, where it can resume.
  RECORD((std::string, Name, "name"), (float, Seconds, "seconds"), (std::string, Sound, "sound"),
         (std::vector<float>, Sections, "sections"))
};

struct CueSheet {
  RECORD((std::vector<Cue>, Cues, "cues"))
};
