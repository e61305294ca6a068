// A lamp for each win that is needed, or for each opponent of a sheet: so many of them burn.
#pragma once
#include "engine/ui/image.h"

inline void ShowLamps(Many<Image>& lamps, int lit, int needed) {
  for (int i = 0; i < int(lamps.size()); ++i) {
    lamps[std::size_t(i)].Show(i < needed);
    lamps[std::size_t(i)].Load(i < lit ? "ui/lamp/ready" : "ui/lamp/spent");
  }
}
