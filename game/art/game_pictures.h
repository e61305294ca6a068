// Every picture of the game by its address. No file holds any: each is drawn from the address and the numbers behind
// it.
//   ui/button/primary  icon/gift  scene/dusk/shrine/3  figure/1101/lunge   what the program itself asks for
//   1101_Icon/icon_chara_sr_1101  thum_item_0001  card_back_Power_SR ...   what the master data name
// An address that nobody foresaw is a landscape chosen by its name.
#pragma once
#include <functional>
#include <map>
#include <mutex>

#include "engine/draw/picture.h"
#include "game/art/figure.h"

class GamePictures : public PictureSource {
 public:
  // Who wears an appearance, as the master data know it. Asked on the main thread only.
  std::function<std::optional<Person>(int appearance)> WhoWears;

  std::optional<PictureFacts> Find(std::string_view address) const override;
  void Draw(std::string_view address, Canvas& canvas, Point size) const override;

 private:
  Person Wearer(int appearance) const;
  mutable std::mutex _lock;
  mutable std::map<int, Person> _wearers;
};
