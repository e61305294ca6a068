// Every picture of the game by its address. No file holds any: each is drawn from the address and the numbers behind
// it. Addresses are of two kinds:
//   ui/button/primary  icon/gift  scene/dusk/shrine/3/layer2  figure/1101/lunge   what the program itself asks for
//   1101_Icon/icon_chara_sr_1101  thum_item_0001  banner_quest_7  ...              what the master data name
// The tables in *_sheets.cpp and *_pictures.cpp list them all. A name that nobody foresaw gives a landscape.
#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <mutex>

#include "engine/draw/picture.h"
#include "game/art/figure.h"

class GamePictures : public PictureSource {
 public:
  // Who wears an appearance, as the master data know it; asked on the main thread only.
  std::function<std::optional<Person>(int appearance)> WhoWears;
  // A picture that was fetched from the server takes the place of the drawn one.
  std::function<std::filesystem::path(std::string_view address)> FileOf;

  std::optional<PictureFacts> Find(std::string_view address) const override;
  void Draw(std::string_view address, Canvas& canvas, Point size) const override;

 private:
  // Answers are remembered, since the workers may not look into the master data.
  mutable std::mutex _lock;
  mutable std::map<int, Person> _wearers;
  mutable std::map<std::string, std::string, std::less<>> _files;
};
