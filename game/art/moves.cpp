#include "game/art/moves.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"

namespace {

struct Named {
  std::string_view Name;
  Pose Is;
};

// jump torso head, near arm and hand, far arm and hand, near leg and foot, far leg and foot, wind, tool
constexpr Named Poses[] = {
    {"wait", {0, 5, -3, 28, -86, -42, -78, 18, 14, -26, 14, 0, 100}},
    {"wait2", {0, 8, -5, 24, -92, -46, -74, 26, 20, -34, 24, 6, 100}},
    {"run", {-4, 24, -14, 62, -70, -46, -86, 52, 48, -62, 50, 26, 100}},
    {"punch", {0, 22, -14, -72, -12, 56, -116, 42, 6, -52, 44, 20, 100}},
    {"slash", {0, 20, -13, 66, -72, -92, 8, 44, 6, -54, 46, 26, 160}},
    {"kick", {0, -22, 12, 34, -80, 20, -86, 6, 12, -96, 8, -14, 100}},
    {"skill", {-2, -8, -4, 128, 24, -108, -18, 26, 16, -30, 12, 16, 100}},
    {"guard", {0, -6, 6, -28, -116, -52, -98, 26, 18, -36, 30, -4, 100}},
    {"hurt", {0, -28, -16, 66, -30, -72, -30, 12, 30, -42, 38, -30, 100}},
    {"down", {10, -84, -4, 30, -20, -20, -30, -78, -6, -96, 26, -60, 100}},
    {"win", {0, -3, 6, 46, -108, -138, -18, 10, 4, -18, 8, 8, 160}},
    {"ready", {0, -10, 4, 66, -112, 46, -100, 26, 26, -26, 12, -10, 60}},
    {"hop", {-16, -12, 4, 10, -100, -40, -90, 40, 10, -6, 40, -22, 100}},
    {"charge", {0, -14, 8, 84, -96, -60, -70, 34, 24, -40, 26, 10, 100}},
    {"stand", {0, 6, -8, 54, -96, -62, -78, 20, 14, -34, 26, 14, 100}},
    {"lunge", {0, 18, -16, 78, -60, -92, -6, 46, 20, -50, 40, 26, 100}},
    {"point", {0, -6, 2, 36, -120, -104, -10, 14, 8, -26, 14, 12, 100}},
    {"cast", {-6, -4, -8, 112, 30, -116, -26, 22, 22, -12, 34, 20, 100}},
    {"raise", {0, 2, -10, 26, -100, -150, -14, 16, 12, -24, 16, 8, 100}},
    {"sleep", {46, 12, 30, 16, -46, -12, -52, 84, -96, 62, -84, 0, 100}},  // sits, and nods
    {"run2", {0, 24, -14, -46, -80, 62, -70, -62, 50, 52, 48, 26, 100}},
};

const Move AllMoves[] = {
    {"wait", {{0, "wait"}, {0.8f, "wait2"}, {1.6f, "wait"}}, {}, "", true},
    {"step", {{0, "run"}, {0.14f, "run2"}, {0.28f, "run"}}, {}, "", true},
    {"back", {{0, "wait"}, {0.1f, "hop"}, {0.24f, "hop"}, {0.34f, "wait"}}},
    {"attack1", {{0, "wait"}, {0.07f, "ready"}, {0.13f, "punch"}, {0.26f, "punch"}, {0.4f, "wait"}}, {0.13f}, "grin"},
    {"attack2", {{0, "punch"}, {0.08f, "ready"}, {0.15f, "kick"}, {0.28f, "kick"}, {0.42f, "wait"}}, {0.15f}, "grin"},
    {"attack3", {{0, "kick"}, {0.1f, "ready"}, {0.17f, "slash"}, {0.36f, "slash"}, {0.54f, "wait"}}, {0.17f}, "grin"},
    {"guard", {{0, "wait"}, {0.07f, "guard"}}},
    {"charge", {{0, "wait"}, {0.12f, "charge"}}},
    {"strong", {{0, "charge"}, {0.09f, "slash"}, {0.4f, "slash"}, {0.6f, "wait"}}, {0.09f}, "grin"},
    {"skill",
     {{0, "wait"}, {0.18f, "raise"}, {0.5f, "raise"}, {0.6f, "slash"}, {0.9f, "slash"}, {1.1f, "wait"}},
     {0.6f, 0.7f, 0.8f},
     "grin"},
    {"burst", {{0, "wait"}, {0.15f, "charge"}, {0.35f, "cast"}, {0.8f, "cast"}, {1, "wait"}}, {}, "grin"},
    {"hurt", {{0, "hurt"}, {0.16f, "hurt"}, {0.36f, "wait"}}, {}, "hurt"},
    {"fall", {{0, "hurt"}, {0.3f, "down"}, {1.1f, "down"}, {1.4f, "guard"}, {1.6f, "wait"}}, {}, "hurt"},
    {"win", {{0, "wait"}, {0.15f, "ready"}, {0.35f, "win"}}, {}, "grin"},
    {"getup", {{0, "down"}, {0.22f, "guard"}, {0.45f, "wait"}}, {}, "hurt"},
    {"lose", {{0, "hurt"}, {0.3f, "down"}}, {}, "hurt"},
};

}  // namespace

Pose Between(const Pose& a, const Pose& b, float share) {
  const auto mix = [share](float x, float y) { return x + (y - x) * share; };
  return {mix(a.Jump, b.Jump),         mix(a.Torso, b.Torso),   mix(a.Head, b.Head),       mix(a.NearArm, b.NearArm),
          mix(a.NearHand, b.NearHand), mix(a.FarArm, b.FarArm), mix(a.FarHand, b.FarHand), mix(a.NearLeg, b.NearLeg),
          mix(a.NearFoot, b.NearFoot), mix(a.FarLeg, b.FarLeg), mix(a.FarFoot, b.FarFoot), mix(a.Wind, b.Wind),
          mix(a.Tool, b.Tool)};
}

const Pose& PoseNamed(std::string_view name) {
  const auto found = std::ranges::find(Poses, name, &Named::Name);
  if (found != std::end(Poses)) return found->Is;
  Log::Error("There is no pose {0}.", name);
  return Poses[0].Is;
}

std::span<const Move> Moves() { return AllMoves; }

const Move& MoveNamed(std::string_view name) {
  const auto found = std::ranges::find(AllMoves, name, &Move::Name);
  if (found != std::end(AllMoves)) return *found;
  Log::Error("There is no move {0}.", name);
  return AllMoves[0];
}

const Move& MoveInto(std::string_view pose) {
  static const std::vector<Move> all = [] {
    std::vector<Move> moves;
    for (const Named& one : Poses) moves.push_back({one.Name, {{0, "wait"}, {0.22f, one.Name}}});
    return moves;
  }();
  const auto found = std::ranges::find(all, pose, &Move::Name);
  if (found != all.end()) return *found;
  Log::Error("There is no pose {0}.", pose);
  return all[0];
}

Pose PoseAt(const Move& move, float second) {
  const auto& keys = move.Keys;
  second = move.Loops ? std::fmod(second, move.Length()) : std::min(second, move.Length());
  std::size_t next = 1;
  while (next < keys.size() - 1 && second > keys[next].Second) ++next;
  const MoveKey &from = keys[next - 1], &to = keys[next];
  const float share = (second - from.Second) / (to.Second - from.Second);
  const bool strikes = std::ranges::any_of(move.Hits, [&](float hit) { return std::abs(hit - to.Second) < 0.001f; });
  const float eased = strikes ? 1 - std::pow(1 - share, 3.0f) : share * share * (3 - 2 * share);
  return Between(PoseNamed(from.Pose), PoseNamed(to.Pose), eased);
}
