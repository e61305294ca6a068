// A row of lamps, one for each win that is needed or for each opponent of a sheet. The first `lit` of them are on.
#pragma once
#include "engine/ui/image.h"

inline void ShowLamps(Many<Image>& lamps, int lit, int needed) {
  for (int i = 0; i < int(lamps.size()); ++i) {
    lamps[std::size_t(i)].Show(i < needed);
    lamps[std::size_t(i)].Load(i < lit ? "ui/lamp/ready" : "ui/lamp/spent");
  }
}
