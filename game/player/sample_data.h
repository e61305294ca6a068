// Data for the samples of popups (game/gui/popup_samples.h).
#pragma once
#include "game/master/table.h"
#include "game/player/contents.h"
#include "game/player/user_cache_model.h"
#include "game/player/user_manager.h"

inline Contents SampleContents() {
  return {{ContentType::Item, 8001, 50},
          {ContentType::Card, 10414, 1},
          {ContentType::Item, 2001, 100000},
          {ContentType::Item, 7001, 3},
          {ContentType::Item, 6001, 12}};
}

inline std::vector<UserCacheModel> SampleUsers() {
  return {{.Id = "1",
           .UserName = "花火屋の三代目",
           .Level = 42,
           .LastLoginDate = "20260401103000",
           .Characters = {{.CharacterCardId = 10414}}},
          {.Id = "2",
           .UserName = "金魚すくい師",
           .Level = 7,
           .LastLoginDate = "20260331183000",
           .Characters = {{.CharacterCardId = 10112}}}};
}

inline std::shared_ptr<UserCharacterModel> FirstCard() { return App::Get<UserManager>().GetUser().Characters->front(); }

// The table is empty when its file is damaged.
template <class Row>
const Row* FirstOf(const PlainTable<Row>& table) {
  return table.empty() ? &BlankRow<Row>() : &table.All().front();
}
