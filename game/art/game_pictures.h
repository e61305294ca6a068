// All pictures of the game by address. None of them is a file: each is drawn from its address and the numbers in it.
// There are two kinds of addresses:
//   ui/button/primary  icon/gift  scene/dusk/shrine/3/layer2  figure/1101/lunge   used by the program
//   1101_Icon/icon_chara_sr_1101  thum_item_0001  banner_quest_7  ...              used by the master data
// The tables in *_sheets.cpp and *_pictures.cpp list them all. An unknown name from the master data gives a landscape.
#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <mutex>

#include "engine/draw/picture.h"
#include "game/art/figure.h"

class GamePictures : public PictureSource {
 public:
  // Returns the character with this appearance, from the master data. Called only on the main thread.
  std::function<std::optional<Person>(int appearance)> WhoWears;
  // Returns the file that was downloaded for an address, or an empty path. It replaces the drawn picture.
  std::function<std::filesystem::path(std::string_view address)> FileOf;

  std::optional<PictureFacts> Find(std::string_view address) const override;
  void Draw(std::string_view address, Canvas& canvas, Point size) const override;

 private:
  // Caches the answers of WhoWears and FileOf, as worker threads may not read the master data.
  mutable std::mutex _lock;
  mutable std::map<int, Person> _wearers;
  mutable std::map<std::string, std::string, std::less<>> _files;
};
