// Pictures with fixed addresses: widgets and parts of screens. Include this only in game_pictures.cpp and the files
// that draw them.
#pragma once
#include <span>

#include "engine/draw/picture.h"
#include "game/art/pen.h"

struct Sheet {
  std::string_view Address;
  PictureFacts Facts;
  void (*Draw)(Pen& pen, Point size);
  bool IsFixed = false;
};
// The picture has one shape. It is drawn at its natural size and scaled.
constexpr Sheet Fixed(Sheet sheet) { return sheet.IsFixed = true, sheet; }

std::span<const Sheet> WidgetSheets();
std::span<const Sheet> ScreenSheets();
std::span<const Sheet> TitleSheets();
std::span<const Sheet> TheatreSheets();
std::span<const Sheet> QuestSheets();
std::span<const Sheet> ShopSheets();
std::span<const Sheet> GuideSheets();
std::span<const Sheet> GachaSheets();
std::span<const Sheet> CollectionSheets();
std::span<const Sheet> SocialSheets();
std::span<const Sheet> LeagueSheets();
std::span<const Sheet> MatchingSheets();
std::span<const Sheet> GuildSheets();
