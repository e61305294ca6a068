// Plays the effects and songs that content/sound/ describes.
#pragma once
#include <filesystem>
#include <map>
#include <pugixml.hpp>
#include <string>

#include "tools/sound_maker/instrument.h"

pugi::xml_document ReadXml(const std::filesystem::path& file);

using Band = std::map<std::string, Instrument, std::less<>>;
Band ReadInstruments(const pugi::xml_node& described);
const Instrument& Find(const Band& band, std::string_view name);

// Plays an effect of a few notes:
//   <SE_COM_SELECT><koto notes="D5 A5" step="0.05" loud="0.8"/></SE_COM_SELECT>
// It ends when it is silent, or after `seconds`. With loops="1" it repeats from its start.
Track PlayEffect(const pugi::xml_node& cue, const Band& band, float seconds = 0);

// Composes and plays a piece of music from its seed. See composer.cpp.
Track PlaySong(const pugi::xml_node& song, const Band& band);

std::vector<std::string_view> Words(std::string_view text);
