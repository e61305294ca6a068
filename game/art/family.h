// Families of pictures whose addresses have a common form. Include this only in game_pictures.cpp and the files that
// draw them.
#pragma once
#include <span>

#include "engine/draw/picture.h"
#include "game/art/figure.h"
#include "game/art/scene.h"

// An address, split at "_" and "/".
struct Words {
  explicit Words(std::string_view address);
  std::string_view At(std::size_t index) const { return index < All.size() ? All[index] : std::string_view(); }
  int Number(std::size_t index) const;  // 0 when the word is not a number
  int LastNumber() const;
  bool Has(std::string_view word) const;
  std::string_view Whole;
  std::vector<std::string_view> All;
};

int RarityIn(const Words& words);
int AttributeIn(const Words& words);

// The landscape that an address describes from its second word on: scene/dusk/town/21.
SceneLook SceneIn(const Words& address);

struct Request {
  Pen& To;
  const Words& Address;
  const Person &Who, &Friend;  // the appearance in the address, and the one after it
  Point Size;
};

struct Family {
  // Addresses of this family begin with Start and contain the word Holds. "#": the address is only a number.
  std::string_view Start, Holds;
  PictureFacts Facts;
  void (*Draw)(const Request&);
  Point (*SizeOf)(const Words&) = nullptr;  // set when the size depends on the address
  int Wearer = -1;                          // index of the word that is an appearance; below 0: none
  bool HasFriend = false;                   // the next word is an appearance, too
  bool IsFixed = false;
  bool Takes(const Words& address) const;
};
// The picture shows a character: the word at this index is an appearance.
constexpr Family Worn(int word, Family family) { return family.Wearer = word, family; }
constexpr Family WornByTwo(int word, Family family) { return family.HasFriend = true, Worn(word, family); }
// The picture has one shape. It is drawn at its natural size and scaled.
constexpr Family Fixed(Family family) { return family.IsFixed = true, family; }

std::span<const Family> PeoplePictures();    // cards, their icons and parts, dolls
std::span<const Family> DeckPictures();      // banners, plates and stages of teams
std::span<const Family> LeaguePictures();    // shields of the ranks
std::span<const Family> FeaturePictures();   // items, banners, logos, marks
std::span<const Family> HomePictures();      // what players can choose for the home screen
std::span<const Family> QuestPictures();     // stages, plaques and portraits
std::span<const Family> ShopPictures();      // products on the shop's shelf
std::span<const Family> BattlePictures();    // what lies over the fight: gauges, buttons, portraits
std::span<const Family> FightPictures();     // effects
std::span<const Family> ArenaPictures();     // the stage and the crowd of a fight
std::span<const Family> StageProps();        // overdrives: things to hold or throw
std::span<const Family> StageScenery();      // overdrives: scenery
std::span<const Family> StageBeings();       // overdrives: creatures and faces
std::span<const Family> StageFrames();       // overdrives: frames for words and faces
std::span<const Family> MatchingPictures();  // the screen before a match
std::span<const Family> ScenePictures();     // landscapes; the last family takes every address
