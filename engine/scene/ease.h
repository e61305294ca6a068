// The curves of motion.
#pragma once

enum class Ease { Linear, InQuad, OutQuad, InOutQuad, OutCubic, InOutCubic, InBack, OutBack, InOutBack, OutBounce };

// The share of the way at `t` from 0 to 1. The "back" curves leave that range.
float At(Ease ease, float t);
