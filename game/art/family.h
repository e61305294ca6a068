// Families of pictures whose addresses share a form. Only for game_pictures.cpp and the files that draw them.
#pragma once
#include <span>

#include "engine/draw/picture.h"
#include "game/art/figure.h"
#include "game/art/scene.h"

// An address taken apart at "_" and "/".
struct Words {
  explicit Words(std::string_view address);
  std::string_view At(std::size_t index) const { return index < All.size() ? All[index] : std::string_view(); }
  int Number(std::size_t index) const;  // 0 when it is none
  int LastNumber() const;
  bool Has(std::string_view word) const;
  std::string_view Whole;
  std::vector<std::string_view> All;
};

int RarityIn(const Words& words);
int AttributeIn(const Words& words);

// The landscape that an address tells from its second word on: scene/dusk/town/21.
SceneLook SceneIn(const Words& address);

struct Request {
  Pen& To;
  const Words& Address;
  const Person &Who, &Friend;  // when the address names an appearance, and a second one behind it
  Point Size;
};

struct Family {
  std::string_view Start, Holds;  // an address of this family starts so and has this word; "#": it is only a number
  PictureFacts Facts;
  void (*Draw)(const Request&);
  Point (*SizeOf)(const Words&) = nullptr;  // where pictures of a family differ in size
  int Wearer = -1;                          // which word is an appearance
  bool HasFriend = false;                   // so is the next one
  bool IsFixed = false;
  bool Takes(const Words& address) const;
};
// Shows somebody: the word at this place is an appearance.
constexpr Family Worn(int word, Family family) { return family.Wearer = word, family; }
constexpr Family WornByTwo(int word, Family family) { return family.HasFriend = true, Worn(word, family); }
// Has one form, which is drawn at its natural size and scaled.
constexpr Family Fixed(Family family) { return family.IsFixed = true, family; }

std::span<const Family> PeoplePictures();    // cards, their icons and parts, dolls
std::span<const Family> DeckPictures();      // what teams stand on and before
std::span<const Family> LeaguePictures();    // shields of the ranks
std::span<const Family> FeaturePictures();   // items, banners, logos, marks
std::span<const Family> HomePictures();      // what the home screen can be furnished with
std::span<const Family> QuestPictures();     // stages, plaques and people at a window
std::span<const Family> ShopPictures();      // wares as they lie on their shelf
std::span<const Family> BattlePictures();    // what lies over a fight
std::span<const Family> FightPictures();     // what flies through it
std::span<const Family> ArenaPictures();     // what it takes place on
std::span<const Family> StageProps();        // what overdrives are staged with: what can be held or thrown
std::span<const Family> StageScenery();      // what fills the stage
std::span<const Family> StageBeings();       // what looks back
std::span<const Family> StageFrames();       // what words and faces are shown on
std::span<const Family> MatchingPictures();  // two players meet
std::span<const Family> ScenePictures();     // landscapes; the last of them takes every address
