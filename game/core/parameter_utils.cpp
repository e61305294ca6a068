#include "game/core/parameter_utils.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"

int GetLevelValue(int level, int maxLevel, int minValue, int maxValue, float growFactor) {
  if (maxLevel <= 1) return maxValue;
  const float share = float(std::max(level, 1) - 1) / float(maxLevel - 1);
  return ToInt(std::floor(std::pow(share, growFactor / 1000) * float(maxValue - minValue) + float(minValue)));
}

float PerThousandToPercentage(int value) { return std::abs(float(value) / 1000 - 1) * 100; }

float PerThousandToRate(int value) { return float(std::round(double(std::abs(float(value) / 1000)) * 10000) / 10000); }
