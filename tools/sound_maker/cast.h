// All speaking characters, from content/sound/voices.xml.
#pragma once
#include <pugixml.hpp>
#include <string>

#include "tools/sound_maker/throat.h"

// Carries one spoken line from ReadLines to SpeakLine: where it is filed, who speaks, and what.
struct Line {
  std::string Sheet, Cue;
  Throat Who;
  std::string Words;
};
std::vector<Line> ReadLines(const pugi::xml_node& voices);
Track SpeakLine(const Line& line);
