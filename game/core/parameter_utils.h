// Growth curves for everything that has a level, and conversions of the master data's thousandths.
#pragma once

// On a power curve from `minValue` at level 1 to `maxValue` at `maxLevel`.
int GetLevelValue(int level, int maxLevel, int minValue, int maxValue, float growFactor);
float PerThousandToPercentage(int value);  // how much a multiplier changes: 1200 and 800 give 20
float PerThousandToRate(int value);        // 1234 gives 1.234
