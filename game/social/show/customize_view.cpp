#include "game/social/show/customize_view.h"

#include <algorithm>

#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/loading.h"
#include "game/gui/screen_facts.h"
#include "game/master/card_rows.h"
#include "game/master/queries.h"
#include "game/player/customize_manager.h"

using enum MiscEnums::CustomizeType;

namespace {

struct ListFacts {
  MiscEnums::CustomizeType Type;
  const char *Title, *Icon, *Worn;
};
constexpr ListFacts Lists[] = {{NaviChara, "ナビキャラ選択", "icon/doll", "案内しています"},
                               {Costume, "衣装選択", "icon/dress", "着ています"},
                               {Background, "背景選択", "icon/hill", "飾っています"},
                               {BGM, "BGM選択", "icon/note", "流れています"}};

CustomizeManager& Home() { return App::Get<CustomizeManager>(); }

std::string NameOf(const CustomizeItemModel* item) { return item ? item->CustomizeName : ""; }

std::string PictureOf(const CustomizeItemModel& item) {
  if (item.CustomizeType == Costume) return "dressed/" + item.AssetName;
  return item.CustomizeType == BGM ? Format("tune/{0}", item.CustomizeItemId) : item.AssetName;
}

// One costume of each character that can be the navigator.
std::vector<const CustomizeItemModel*> Navigators() {
  std::vector<const CustomizeItemModel*> navigators;
  for (const CustomizeItemModel& item : CustomizeItemModels) {
    const bool isKnown = std::ranges::any_of(
        navigators, [&](const auto* one) { return one->CostumeCharacter == item.CostumeCharacter; });
    if (item.CostumeCharacter > 0 && !isKnown) navigators.push_back(&item);
  }
  return navigators;
}

std::vector<const CustomizeItemModel*> ItemsOf(MiscEnums::CustomizeType type) {
  auto items = GetReleasedCustomizeItems();
  std::erase_if(items, [=, navigator = Home().GetSettingNaviCharaId()](const CustomizeItemModel* item) {
    return item->CustomizeType != type || (type == Costume && item->CostumeCharacter != navigator);
  });
  return items;
}

using Entry = CustomizeScrollItem::Entry;

std::vector<Entry> NavigatorEntries(const std::vector<int>& news) {
  std::vector<Entry> entries;
  for (const CustomizeItemModel* item : Navigators()) {
    const int character = item->CostumeCharacter;
    const auto costumes = Home().CostumesOf(character);
    const bool isNew = std::ranges::any_of(
        costumes, [&](const auto* one) { return std::ranges::count(news, one->CustomizeItemId) > 0; });
    entries.push_back({character, CharacterMap.OrFirst(character).CharacterName,
                       PictureOf(costumes.empty() ? *item : *costumes.front()), item->GetRouteText, !costumes.empty(),
                       character == Home().GetSettingNaviCharaId(), isNew});
  }
  return entries;
}

std::vector<Entry> ItemEntries(MiscEnums::CustomizeType type, const std::vector<int>& news) {
  std::vector<Entry> entries;
  const CustomizeItemModel* chosen = Home().GetSettingItemBy(type);
  for (const CustomizeItemModel* item : ItemsOf(type)) {
    const int id = item->CustomizeItemId;
    entries.push_back({id, item->CustomizeName, PictureOf(*item), item->GetRouteText, Home().HasCustomizeItem(id),
                       item == chosen, std::ranges::count(news, id) > 0});
  }
  return entries;
}

// Shows the pictures of a frame. The chosen one is in front, so it is the last image.
void ShowFrame(Many<Image>& images, std::vector<const CustomizeItemModel*> items, const CustomizeItemModel* chosen,
               const std::string& kind) {
  std::ranges::stable_partition(items, [&](const auto* item) { return item == chosen; });
  for (std::size_t i = 0; i < images.size(); ++i) {
    const std::string asset = i < items.size() ? items[i]->AssetName : "";
    const std::string_view scene = "scene/";
    images[images.size() - 1 - i].Load(
        asset.empty() ? "" : kind + (asset.starts_with(scene) ? asset.substr(scene.size()) : asset));
  }
}

}  // namespace

void CustomizeScrollItem::Fill(const Entry& entry, const char* worn) {
  picture.Load(entry.Picture + (entry.IsSetting && entry.Picture.starts_with("dressed/") ? "/on" : ""));
  frame.Load(entry.IsSetting ? "home/frame/on" : "home/frame");
  itemName.Set(entry.Name);
  checkText.Set(worn);
  checkImage.Show(entry.IsSetting);
  changeButton.Show(!entry.IsSetting);
  changeButton.Enable(entry.IsOwned);
  maskParent.Show(!entry.IsOwned);
  getRoute.Set(entry.GetRoute);
  badge.Say("NEW", entry.IsNew);
}

void CustomizeView::Created() {
  naviCharaButton.OnClick([this] { OpenList(NaviChara); });
  costumeButton.OnClick([this] { OpenList(Costume); });
  backgroundButton.OnClick([this] { OpenList(Background); });
  bgmButton.OnClick([this] { OpenList(BGM); });
}

Task<> CustomizeView::Initialize() {
  naviChara.LoadNaviChara();
  naviChara.SetCurrentVoiceScene(MiscEnums::NaviCharaVoiceType::CustomizeTop);
  naviChara.PlayVoice(MiscEnums::NaviCharaVoiceType::CustomizeTop);
  listParent.Hide();
  naviChara.Set("at", "60 184");
  co_return;
}

void CustomizeView::ShowRecord() {
  ShowChoices();
  if (!listParent.IsShown()) return;
  for (const int id : Home().NewItems(_type)) {  // seen from now on
    if (std::ranges::count(_readNewItemIds, id) == 0) _readNewItemIds.push_back(id);
  }
  ShowList(Reader::Keep);
}

void CustomizeView::ShowChoices() {
  const auto *costume = Home().GetSettingItemBy(Costume), *landscape = Home().GetSettingItemBy(Background);
  const CustomizeItemModel* music = Home().GetSettingItemBy(BGM);
  auto navigators = Navigators();
  for (const CustomizeItemModel*& one : navigators) {
    if (costume && one->CostumeCharacter == costume->CostumeCharacter) one = costume;
  }
  ShowFrame(people, navigators, costume, "head/");
  ShowFrame(costumes, ItemsOf(Costume), costume, "worn/");
  ShowFrame(landscapes, ItemsOf(Background), landscape, "photo/");
  tune.Load(music ? PictureOf(*music) : "tune/0");
  naviCharaName.Set(costume ? CharacterMap.OrFirst(costume->CostumeCharacter).CharacterName : "");
  costumeName.Set(NameOf(costume));
  backgroundName.Set(NameOf(landscape));
  bgmName.Set(NameOf(music));
  const std::pair<CountBadge&, Type> badges[] = {{naviCharaButtonBadge, NaviChara},
                                                 {costumeButtonBadge, Costume},
                                                 {backgroundButtonBadge, Background},
                                                 {bgmButtonBadge, BGM}};
  for (const auto& [badge, type] : badges) badge.Say("N", !Home().NewItems(type).empty());
}

void CustomizeView::OpenList(Type type) {
  _type = type;
  _readNewItemIds = Home().NewItems(type);
  buttonsParent.Hide();
  listParent.Show();
  naviChara.Set("at", "-50 184");
  if (type == NaviChara) naviChara.PlayVoice(MiscEnums::NaviCharaVoiceType::CustomizeChangeCharacter);
  if (type == Costume) naviChara.PlayVoice(MiscEnums::NaviCharaVoiceType::CustomizeChangeCostume);
  ShowList(Reader::Top);
}

void CustomizeView::ShowList(Reader from) {
  const ListFacts& facts = *std::ranges::find(Lists, _type, &ListFacts::Type);
  title.Set(facts.Title);
  titleIcon.Load(facts.Icon);
  wearer.Set(_type == Costume ? CharacterMap.OrFirst(Home().GetSettingNaviCharaId()).CharacterName : "");
  list.Show(_type == NaviChara ? NavigatorEntries(_readNewItemIds) : ItemEntries(_type, _readNewItemIds),
            [this, worn = facts.Worn](CustomizeScrollItem& cell, const Entry& entry) {
              cell.Fill(entry, worn);
              cell.changeButton.OnClick([this, id = entry.Id] { return OnSelectItem(id); });
            },
            {.From = from});
}

Task<> CustomizeView::OnSelectItem(int id) {
  if (!co_await Busy(Home().RequestUpdateUserCustomize(_type, id))) co_return;
  UpdateHeader();  // with it the landscape and the music
  if (_type != NaviChara && _type != Costume) co_return;
  naviChara.LoadNaviChara();
  naviChara.PlayVoice(_type == Costume ? MiscEnums::NaviCharaVoiceType::CustomizeChangeCostume
                                       : MiscEnums::NaviCharaVoiceType::CustomizeChangeCharacter);
}

void CustomizeView::TellRead() {
  if (!_readNewItemIds.empty()) Home().Run(Home().RequestReadNewItems(std::exchange(_readNewItemIds, {})));
}

bool CustomizeView::BackScene() {
  if (!listParent.IsShown()) return false;
  TellRead();
  buttonsParent.Show();
  listParent.Hide();
  naviChara.Set("at", "60 184");
  return true;
}

extern constexpr ScreenFacts CustomizeScreen{.Name = SceneNames::Customize,
                                             .Make = &MakeScreen<CustomizeView>,
                                             .Title = "カスタマイズ",
                                             .Explains = TutorialEnums::FunctionType::Customize};
