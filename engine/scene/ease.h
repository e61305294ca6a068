// Easing curves for animations.
#pragma once

enum class Ease { Linear, InQuad, OutQuad, InOutQuad, OutCubic, InOutCubic, InBack, OutBack, InOutBack, OutBounce };

// The progress at time `t`, from 0 to 1. The "back" curves overshoot.
float At(Ease ease, float t);
