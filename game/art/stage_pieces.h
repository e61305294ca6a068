// Pieces for the scenes of overdrives: paper props, animals, scenery. Their addresses are stage/NAME/STATE, or
// stage/NAME/STATE/APPEARANCE for those that show a character.
#pragma once
#include <string_view>

bool IsStagePiece(std::string_view name);
