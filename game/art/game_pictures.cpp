/*
 * Answers two requests about a picture address: Find gives its size and other facts, and Draw
 * paints it into a canvas. Both try the same sources in the same order: a downloaded file, a sheet
 * with exactly that address, then the first family that takes it. Find asks the callbacks and
 * stores their answers under a lock; Draw uses just the stored answers. So Find must have run for
 * an address before Draw can show its file or its real character.
 */
#include "game/art/game_pictures.h"

#include <algorithm>

#include "game/art/family.h"
#include "game/art/icons.h"
#include "game/art/sheets.h"

namespace {

// The whole address must match. If two tables had the same address, the earlier one would win. The
// pointer leads into the table, not into the loop's span.
const Sheet* FindSheet(std::string_view address) {
  for (const auto sheets : {
           WidgetSheets(),
           ScreenSheets(),
           TitleSheets(),
           TheatreSheets(),
           QuestSheets(),
           ShopSheets(),
           GuideSheets(),
           GachaSheets(),
           CollectionSheets(),
           SocialSheets(),
           MatchingSheets(),
           LeagueSheets(),
           GuildSheets(),
       }) {
    const auto found = std::ranges::find(sheets, address, &Sheet::Address);
    if (found != sheets.end()) return &*found;
  }
  return nullptr;
}

// The first family that takes the address wins, so the order of the lists matters. The last line
// has no check for the end: ScenePictures must hold a family that takes whatever is left.
const Family& FamilyOf(const Words& address) {
  for (const auto families : {PeoplePictures(), DeckPictures(), LeaguePictures(), FeaturePictures(), HomePictures(),
                              QuestPictures(), ShopPictures(), BattlePictures(), FightPictures(), ArenaPictures(),
                              StageProps(), StageScenery(), StageBeings(), StageFrames(), MatchingPictures()}) {
    for (const Family& family : families) {
      if (family.Takes(address)) return family;
    }
  }
  return *std::ranges::find_if(ScenePictures(), [&](const Family& family) { return family.Takes(address); });
}

// Addresses of the program's own pictures must exist. An unknown one is an error, not a landscape.
bool IsMistaken(const Words& address, const Family& family) {
  constexpr std::string_view own[] = {"ui/",     "title/",   "home/",  "hud/",    "effect/",
                                      "arena/",  "stage/",   "quest/", "shop/",   "gacha/",
                                      "friend/", "profile/", "match/", "league/", "guild/"};
  if (family.Start == "icon/") return !IsIcon(address.At(1));
  // A family with an empty Start catches what nothing more specific took. An own prefix that ends
  // up there is therefore unknown.
  return family.Start.empty() &&
         std::ranges::any_of(own, [&](std::string_view start) { return address.Whole.starts_with(start); });
}

// Draws at the natural size, scaled into the box.
template <class Function>
void Fit(Pen& pen, Point natural, Point size, Function draw) {
  // For example, 100 x 50 in a box of 300 x 100 gives min(3, 2) = 2 and a margin of (300 - 200) /
  // 2 = 50 at the left.
  const float scale = std::min(size.X / natural.X, size.Y / natural.Y);
  pen.Push((size.X - natural.X * scale) / 2, (size.Y - natural.Y * scale) / 2, 0, scale);
  draw(natural);
  pen.Pop();
}

}  // namespace

std::optional<PictureFacts> GamePictures::Find(std::string_view address) const {
  if (address.empty()) return std::nullopt;
  // What follows an @ is cut off for this question alone. Without an @, find gives npos and the
  // whole address is passed.
  const std::filesystem::path file = FileOf ? FileOf(address.substr(0, address.find('@'))) : "";
  // A file that can't be read as PNG falls through to the drawn picture.
  if (const auto picture = file.empty() ? std::nullopt : Canvas::ReadPng(file)) {
    const std::lock_guard guard(_lock);
    _files[std::string(address)] = file;
    return PictureFacts{.Size = {float(picture->Width()), float(picture->Height())}};
  }
  if (const Sheet* sheet = FindSheet(address)) return sheet->Facts;
  const Words words(address);
  const Family& family = FamilyOf(words);
  if (IsMistaken(words, family)) return std::nullopt;
  // A negative Wearer skips the loop. HasFriend adds one round for the word after it. The lock is
  // taken after WhoWears has answered.
  for (int word = family.Wearer; word >= 0 && word <= family.Wearer + family.HasFriend && WhoWears; ++word) {
    const int appearance = words.Number(std::size_t(word));
    if (const auto person = WhoWears(appearance)) {
      const std::lock_guard guard(_lock);
      _wearers[appearance] = *person;
    }
  }
  PictureFacts facts = family.Facts;
  if (family.SizeOf) facts.Size = family.SizeOf(words);
  if (address.starts_with("doll/")) facts.Group = 1;
  if (address.starts_with("effect/") || address.starts_with("stage/")) facts.Group = 2;
  // This must follow the line above, which also matches flames and would set 2 again.
  if (address.starts_with("effect/flame/")) facts.Group = 3;  // KALTOR draws many over each other
  return facts;
}

void GamePictures::Draw(std::string_view address, Canvas& canvas, Point size) const {
  std::string file;
  {
    // The path is copied, so the slow reading of the file happens without the lock.
    const std::lock_guard guard(_lock);
    const auto found = _files.find(address);
    if (found != _files.end()) file = found->second;
  }
  if (const auto picture = file.empty() ? std::nullopt : Canvas::ReadPng(file)) {
    return canvas.Draw(*picture, {0, 0, size.X, size.Y});
  }
  Pen pen{canvas};
  if (const Sheet* sheet = FindSheet(address)) {
    if (!sheet->IsFixed) return sheet->Draw(pen, size);
    return Fit(pen, sheet->Facts.Size, size, [&](Point natural) { sheet->Draw(pen, natural); });
  }
  const Words words(address);
  const Family& family = FamilyOf(words);
  const auto wearer = [&](int word) {
    const int appearance = words.Number(std::size_t(word));
    const std::lock_guard guard(_lock);
    const auto known = _wearers.find(appearance);
    // The person is copied while the lock is still held. An appearance that Find could not resolve
    // becomes a stranger made from its number.
    return known == _wearers.end() ? StrangerNumbered(appearance) : known->second;
  };
  const Person who = family.Wearer >= 0 ? wearer(family.Wearer) : Person();
  const Person other = family.HasFriend ? wearer(family.Wearer + 1) : Person();
  if (!family.IsFixed) return family.Draw({pen, words, who, other, size});
  Fit(pen, family.Facts.Size, size, [&](Point natural) { family.Draw({pen, words, who, other, natural}); });
}
