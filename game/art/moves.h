// How dolls stand and move. The fight takes the lengths of its moves and the times of their hits from here.
#pragma once
#include <span>
#include <string_view>
#include <vector>

// Angles in degrees, clockwise; 0 hangs down (limbs) or stands upright (torso, head).
struct Pose {
  float Jump = 0, Torso = 0, Head = 0;
  float NearArm = 0, NearHand = 0, FarArm = 0, FarHand = 0;
  float NearLeg = 0, NearFoot = 0, FarLeg = 0, FarFoot = 0;
  float Wind = 0;    // blows hair, scarf and coat back
  float Tool = 100;  // against the far forearm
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
  std::vector<float> Hits = {};  // when a strike lands
  std::string_view Face = {};    // "hurt", "grin" or "spent"; else as ever
  bool Loops = false;
  bool AtOnce = false;  // it begins in its first pose, however the body stood: a blow shows at once
  float Length() const { return Keys.back().Second; }
};
std::span<const Move> Moves();
const Move& MoveNamed(std::string_view name);            // a pose's name holds that pose
const Move& MoveNamed(std::string_view name, int tool);  // as somebody with this tool does it
// Goes into a pose and stays.
const Move& MoveInto(std::string_view pose);

// A strike arrives fast; everything else eases both ways.
Pose PoseAt(const Move& move, float second);
Pose Between(const Pose& a, const Pose& b, float share);
