// What overdrives are staged with: paper props, beasts, scenery. A picture's address is stage/NAME/STATE, for pieces
// that show somebody stage/NAME/STATE/APPEARANCE.
#pragma once
#include <string_view>

bool IsStagePiece(std::string_view name);
