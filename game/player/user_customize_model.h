#pragma once

#include "game/master/player_rows.h"
#include "game/net/base_data_model.h"

// The player's choice for the home screen: a character, and the ids of three customize items.
struct UserCustomizeModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (int, NaviChara, "naviChara"), (int, Costume, "costume"), (int, Background, "background"),
            (int, BGM, "bgm"))
};

// An item for the home screen that the player owns.
struct UserCustomizeItem {
  RECORD((int, CustomizeItemId, "customize_item_id"), (std::string, RegisterDate, "registerDate"),
         (bool, IsNew, "isNew"))

  const CustomizeItemModel* Master = nullptr;
};
