#pragma once

namespace IngameEnums {

// The condition under which a passive skill works.
enum class IngameStatusCondition : int { HpUpper = 1, HpUnder = 2, Poison = 3, Dead = 4 };

// When the additional effect of an attack works, and what it does.
enum class IngameAttackCondition : int { Always = 1, Hit = 2, Guts = 3, GutsHit = 4 };
enum class AddSkill : int { Buff = 1, Debuff = 2, Recovery = 3, Recast = 4, Paralysis = 5, Scald = 6 };

// How long the computer player waits before it acts.
enum class AIDelayType : int { Fast = 1, Normal = 2, Slow = 3 };

}  // namespace IngameEnums
