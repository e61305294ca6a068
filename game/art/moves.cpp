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
    {"down", {-4, -84, -4, 30, -20, -20, -30, -78, -6, -96, 26, -60, 100}},
    {"win", {0, -3, 6, 46, -108, -138, -18, 10, 4, -18, 8, 8, 160}},
    {"ready", {0, -10, 4, 66, -112, 46, -100, 26, 26, -26, 12, -10, 60}},
    {"hop", {-16, -12, 4, 10, -100, -40, -90, 40, 10, -6, 40, -22, 100}},
    {"charge", {0, -14, 8, 84, -96, -60, -70, 34, 24, -40, 26, 10, 100}},
    {"stand", {0, 6, -8, 54, -96, -62, -78, 20, 14, -34, 26, 14, 100}},
    {"lunge", {0, 18, -16, 78, -60, -92, -6, 46, 20, -50, 40, 26, 100}},
    {"point", {0, -6, 2, 36, -120, -104, -10, 14, 8, -26, 14, 12, 100}},
    {"cast", {-6, -4, -8, 112, 30, -116, -26, 22, 22, -12, 34, 20, 100}},
    {"raise", {0, 2, -10, 26, -100, -150, -14, 16, 12, -24, 16, 8, 100}},
    {"sleep", {46, 12, 30, 16, -46, -12, -52, 84, -96, 62, -84, 0, 100}},  // sitting, nodding off
    {"run2", {0, 24, -14, -46, -80, 62, -70, -62, 50, 52, 48, 26, 100}},
    {"tired", {0, 20, 10, 14, -40, -18, -50, 22, 30, -34, 34, 4, 100}},
    {"tired2", {0, 27, 16, 8, -44, -24, -46, 28, 38, -40, 42, 10, 100}},
    // wind-ups
    {"iai", {0, 34, -24, -10, -112, 62, -62, 62, 58, -64, 56, -22, 150}},
    {"over", {0, 14, -6, 34, -96, -176, -24, 44, 62, -52, 88, -30, 150}},
    {"twirl", {0, -8, 4, 60, -110, -150, -30, 34, 24, -40, 26, -16, 90}},
    // strokes
    {"cut", {0, 27, -18, 78, -46, -104, 12, 58, 2, -66, 58, 40, 168}},
    {"chop", {0, 38, -20, 60, -70, -60, -6, 30, 70, -70, 40, -44, 172}},
    {"up", {0, -12, -4, 62, -60, -126, 2, 40, 4, -40, 34, -26, 170}},
    {"past", {0, 30, -10, 50, -70, -98, 4, 70, 10, -70, 70, 48, 172}},
    {"thrust", {0, 22, -16, 70, -84, -102, 6, 54, 4, -62, 56, 34, 166}},
    {"fan", {0, 14, -10, 84, -44, -100, -6, 38, 8, -46, 42, 30, 150}},
    {"smash", {0, 44, -28, 66, -60, -66, -4, 50, 42, -74, 60, 44, 172}},
    {"upper", {-10, -8, -8, -158, -14, 50, -110, 40, 4, -46, 40, -26, 100}},
    {"straight", {0, 30, -22, -84, -4, 74, -100, 60, 4, -68, 58, 44, 100}},
    // reactions to a blow
    {"fold", {0, 48, 30, -62, -16, -96, -14, -58, 26, -84, 24, -62, 60}},
    {"bent", {0, 26, 20, -46, -30, -70, -30, -44, 30, -78, 30, -56, 60}},
    {"flung", {0, -30, -26, -34, -24, -112, -18, -34, 40, -70, 34, -60, 40}},
    {"limp", {0, -52, -34, 40, -8, 16, -22, -18, 52, -58, 62, 40, 20}},
    {"land", {0, 32, -26, 64, -40, -48, -62, 52, 72, -82, 78, -34, 96}},
    {"block", {0, -14, 12, -24, -92, -66, -88, 44, 10, -34, 44, 30, 100}},
    {"reel", {0, -34, -18, 96, -10, -128, -16, 20, 34, -58, 20, -40, 60}},
    {"sit", {0, 2, 14, 34, -50, -16, -44, -78, -8, -88, 2, 4, 120}},
    // used only by overdrives
    {"draw", {0, -9, 4, 94, -163, -74, -2, 34, 2, -30, 10, 26, 100}},
    {"sing", {0, -4, -6, 30, -96, -64, -66, 16, 2, -20, 6, 10, 100}},
    {"munch", {0, 4, -12, 44, -112, -112, -30, 16, 12, -24, 16, 8, 100}},
    {"praise", {0, -4, 8, 40, -108, -124, -30, 22, 2, -24, 4, 20, 176}},
    {"pinch", {0, 2, -4, 40, -104, -128, -16, 14, 8, -26, 14, 12, 100}},
    {"paint", {0, 4, -2, 52, -92, -98, -8, 26, 4, -34, 12, 20, 168}},
    {"bow", {0, 58, 26, -40, -18, -50, -14, 8, 0, -8, 4, -20, 60}},
    {"dive", {0, 86, -4, -172, -6, -178, -2, 84, 6, 92, 4, 60, 176}},
    {"hero", {0, -8, 2, 44, -112, -150, -12, 22, 2, -24, 4, 24, 176}},
};

const Move AllMoves[] = {
    {"wait", {{0, "wait"}, {0.8f, "wait2"}, {1.6f, "wait"}}, {}, "", true},
    {"tired", {{0, "tired"}, {0.4f, "tired2"}, {0.8f, "tired"}}, {}, "", true},
    {"step", {{0, "run"}, {0.14f, "run2"}, {0.28f, "run"}}, {}, "", true},
    {"back", {{0, "wait"}, {0.1f, "hop"}, {0.24f, "hop"}, {0.34f, "wait"}}},
    {"attack1", {{0, "wait"}, {0.07f, "ready"}, {0.13f, "punch"}, {0.26f, "punch"}, {0.4f, "wait"}}, {0.13f}, "grin"},
    {"attack2", {{0, "punch"}, {0.08f, "ready"}, {0.15f, "kick"}, {0.28f, "kick"}, {0.42f, "wait"}}, {0.15f}, "grin"},
    {"attack3", {{0, "kick"}, {0.1f, "ready"}, {0.17f, "slash"}, {0.36f, "slash"}, {0.54f, "wait"}}, {0.17f}, "grin"},
    {"dash", {{0, "run"}, {0.08f, "iai"}, {0.15f, "past"}, {0.28f, "past"}, {0.42f, "wait"}}, {0.15f}, "grin"},
    {"guard", {{0, "wait"}, {0.07f, "guard"}}},
    {"block", {{0, "block"}, {0.16f, "block"}, {0.3f, "guard"}}, {}, "", false, true},
    {"charge", {{0, "wait"}, {0.12f, "charge"}}},
    {"strong", {{0, "charge"}, {0.09f, "slash"}, {0.4f, "slash"}, {0.6f, "wait"}}, {0.09f}, "grin"},
    {"skill",
     {{0, "wait"}, {0.18f, "raise"}, {0.5f, "raise"}, {0.6f, "slash"}, {0.9f, "slash"}, {1.1f, "wait"}},
     {0.6f, 0.7f, 0.8f},
     "grin"},
    {"burst",
     {{0, "wait"}, {0.15f, "charge"}, {0.45f, "charge"}, {0.55f, "cast"}, {0.9f, "cast"}, {1.1f, "wait"}},
     {},
     "grin"},
    {"hurt", {{0, "hurt"}, {0.16f, "hurt"}, {0.36f, "wait"}}, {}, "hurt", false, true},
    {"bent", {{0, "bent"}, {0.16f, "bent"}, {0.36f, "wait"}}, {}, "hurt", false, true},
    {"reel", {{0, "reel"}, {0.3f, "reel"}, {0.5f, "wait"}}, {}, "hurt", false, true},
    {"flung", {{0, "flung"}, {0.16f, "flung"}, {0.26f, "land"}, {0.42f, "wait"}}, {}, "hurt", false, true},
    {"fall", {{0, "flung"}, {0.24f, "limp"}, {0.5f, "down"}}, {}, "hurt", false, true},
    {"float", {{0, "flung"}, {0.5f, "limp"}}, {}, "hurt", false, true},
    {"win", {{0, "wait"}, {0.15f, "ready"}, {0.35f, "hero"}}, {}, "grin"},
    {"sits", {{0, "down"}, {0.3f, "sit"}}, {}, "spent"},
    {"getup", {{0, "down"}, {0.22f, "land"}, {0.45f, "wait"}}, {}, "hurt"},
    {"over", {{0, "over"}, {0.2f, "over"}, {0.34f, "land"}, {0.8f, "land"}, {1, "wait"}}, {}, "grin", false, true},
    {"enter",
     {{0, "run"}, {0.14f, "run2"}, {0.3f, "run"}, {0.4f, "charge"}, {0.8f, "charge"}, {1, "wait"}},
     {},
     "",
     false,
     true},
};

// How each tool is swung: the pose before a stroke, and the pose after it. Sword, staff, fan, hammer, sickle, bare
// fists.
struct Swing {
  std::string_view From, To;
};
enum Stroke { First, Second, Third, Strong, Strokes };
constexpr Swing Swings[][Strokes] = {
    {{"ready", "slash"}, {"iai", "up"}, {"over", "chop"}, {"iai", "cut"}},
    {{"ready", "thrust"}, {"twirl", "slash"}, {"over", "chop"}, {"twirl", "thrust"}},
    {{"ready", "fan"}, {"iai", "up"}, {"raise", "cast"}, {"raise", "fan"}},
    {{"over", "slash"}, {"iai", "up"}, {"over", "smash"}, {"over", "smash"}},
    {{"twirl", "cut"}, {"iai", "up"}, {"over", "cut"}, {"iai", "chop"}},
    {{"ready", "punch"}, {"ready", "kick"}, {"iai", "upper"}, {"charge", "straight"}},
};
constexpr int Tools = int(std::size(Swings));

// Moves that depend on the tool keep their times, so that a fight does not depend on the tools.
std::vector<Move> SwungBy(const Swing (&swings)[Strokes]) {
  const auto make = [](std::string_view name, std::initializer_list<std::string_view> poses) {
    Move move = MoveNamed(name);
    for (std::size_t i = 0; i < move.Keys.size(); ++i) move.Keys[i].Pose = poses.begin()[i];
    return move;
  };
  const auto& [first, second, third, strong] = swings;
  return {make("attack1", {"wait", first.From, first.To, first.To, "wait"}),
          make("attack2", {first.To, second.From, second.To, second.To, "wait"}),
          make("attack3", {second.To, third.From, third.To, third.To, "wait"}),
          make("dash", {"run", strong.From, strong.To, strong.To, "wait"}),
          make("charge", {"wait", strong.From}),
          make("strong", {strong.From, strong.To, strong.To, "wait"}),
          make("skill", {"wait", "hero", "hero", strong.To, strong.To, "wait"})};
}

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

bool HasPose(std::string_view name) { return std::ranges::find(Poses, name, &Named::Name) != std::end(Poses); }

std::span<const Move> Moves() { return AllMoves; }

// Each pose is also a move that holds it.
static const Move* HeldPose(std::string_view name) {
  static const std::vector<Move> held = [] {
    constexpr std::string_view hurt[] = {"fold", "bent", "flung", "limp", "reel", "down", "hurt"};
    constexpr std::string_view still[] = {"wait2", "run2", "ready", "hop", "stand", "iai", "guard", "raise", "tired2"};
    std::vector<Move> moves;
    for (const Named& pose : Poses) {
      const auto among = [&](const auto& names) { return std::ranges::find(names, pose.Name) != std::end(names); };
      moves.push_back({.Name = pose.Name,
                       .Keys = {{0, pose.Name}, {1, pose.Name}},
                       .Face = among(hurt)    ? "hurt"
                               : among(still) ? ""
                                              : "grin",
                       .AtOnce = pose.Name == "down"});  // a body that is already down is not seen falling
    }
    return moves;
  }();
  const auto found = std::ranges::find(held, name, &Move::Name);
  return found == held.end() ? nullptr : &*found;
}

const Move& MoveNamed(std::string_view name) {
  const auto found = std::ranges::find(AllMoves, name, &Move::Name);
  if (found != std::end(AllMoves)) return *found;
  if (const Move* held = HeldPose(name)) return *held;
  Log::Error("There is no move {0}.", name);
  return AllMoves[0];
}

const Move& MoveNamed(std::string_view name, int tool) {
  static const std::vector<std::vector<Move>> moves = [] {
    std::vector<std::vector<Move>> all;
    for (const auto& swings : Swings) all.push_back(SwungBy(swings));
    return all;
  }();
  const std::vector<Move>& own = moves[std::size_t(std::clamp(tool, 0, Tools - 1))];
  const auto found = std::ranges::find(own, name, &Move::Name);
  return found == own.end() ? MoveNamed(name) : *found;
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
