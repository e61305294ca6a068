// Poses and moves of the dolls. The fight also uses the lengths of moves and the times of their hits.
#pragma once
#include <span>
#include <string_view>
#include <vector>

// Angles in degrees, clockwise. 0: limbs hang down, torso and head are upright.
struct Pose {
  float Jump = 0, Torso = 0, Head = 0;
  float NearArm = 0, NearHand = 0, FarArm = 0, FarHand = 0;
  float NearLeg = 0, NearFoot = 0, FarLeg = 0, FarFoot = 0;
  float Wind = 0;    // blows hair, scarf and coat backwards
  float Tool = 100;  // angle to the far forearm
};

const Pose& PoseNamed(std::string_view name);
bool HasPose(std::string_view name);

struct MoveKey {
  float Second;
  std::string_view Pose;
};
struct Move {
  std::string_view Name;
  std::vector<MoveKey> Keys;
  std::vector<float> Hits = {};  // seconds at which a strike hits
  std::string_view Face = {};    // "hurt", "grin" or "spent"; empty: the usual one
  bool Loops = false;
  bool AtOnce = false;  // starts in its first pose without blending, so that a blow shows at once
  float Length() const { return Keys.back().Second; }
};
std::span<const Move> Moves();
const Move& MoveNamed(std::string_view name);            // a pose's name gives a move that holds the pose
const Move& MoveNamed(std::string_view name, int tool);  // the variant for this tool
// Goes into a pose and stays there.
const Move& MoveInto(std::string_view pose);

// The pose at this time. Strikes accelerate up to the hit; all other moves ease in and out.
Pose PoseAt(const Move& move, float second);
Pose Between(const Pose& a, const Pose& b, float share);
