#include "game/character/show/point_conversion.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/gui/popup_samples.h"
#include "game/master/reward_rows.h"

namespace {

std::string WarningFor(const UserCharacters& cards) {
  std::vector<std::string> lines;
  if (std::ranges::any_of(cards, [](const auto& card) { return IsInDeck(*card); }))
    lines.push_back("※一部のカードがチームに編成されています。ポイント変換した場合チームから外れます");
  if (std::ranges::any_of(cards, [](const auto& card) { return IsTraining(*card); }))
    lines.push_back("※修行中のカードをポイント変換した場合、対象の修行は無効となります。");
  lines.push_back("※ポイント変換したカードは消失します。");
  return Join(lines, "\n");
}

std::string Change(int before, int after) {
  return Format("{0}  →  {1}", ToCurrencyString(before), ToCurrencyString(after));
}

}  // namespace

PointConversion DefinePointConversion(const UserCharacters& cards) {
  using enum CharacterEnums::Rarity;
  constexpr CharacterEnums::Rarity rarities[] = {SRPlus, SR, RPlus, R, N};
  PointConversion result;
  for (std::size_t i = 0; i < result.Counts.size(); ++i)
    result.Counts[i] = int(std::ranges::count(cards, rarities[i], [](const auto& card) { return card->Rarity(); }));
  result.BeforePoint = int(Owned(ItemConst::ExchangePoint));
  result.AfterPoint = result.BeforePoint + Sum(cards, [](const auto& card) { return card->SellPrice(); });
  for (const auto& card : cards) {
    for (const CharacterSellModel& row : CharacterSellMap.Find(card->CharacterCardMaster().CharacterSellId)) {
      if (row.ItemId == ItemConst::ExchangePoint) continue;
      auto bonus = std::ranges::find(result.Bonuses, row.ItemId, &PointConversion::Bonus::ItemId);
      if (bonus == result.Bonuses.end()) {
        const int before = int(Owned(row.ItemId));
        bonus = result.Bonuses.insert(bonus, {row.ItemId, before, before});
      }
      bonus->After += row.Value;
    }
  }
  result.Warning = WarningFor(cards);
  return result;
}

std::string_view ReasonAgainstConversion(const UserCharacterModel& card) {
  if (card.IsProtect()) return "ロックしているカードは\nポイント変換することができません。";
  if (IsFavorite(card)) return "お気に入りに設定しているカードは\nポイント変換することができません。";
  if (UseOf(card) == CardUse::Leader)
    return "チームのリーダーに設定しているカードは\nポイント変換することができません。";
  return "";
}

void ExchangeCharacterConfirmPopup::Fill(const PointConversion& conversion) {
  Text* const counts[] = {&raritySRPlusLabel, &raritySRLabel, &rarityRPlusLabel, &rarityRLabel, &rarityNLabel};
  for (std::size_t i = 0; i < conversion.Counts.size(); ++i) counts[i]->Set(Format("{0}体", conversion.Counts[i]));
  resultLabel.Set(Change(conversion.BeforePoint, conversion.AfterPoint));
  dynamicWarning.Set(conversion.Warning);
  dynamicWarning.Show(!conversion.Warning.empty());
  struct Row {
    Node& Root;
    ItemIcon& Icon;
    Text& Count;
  };
  Row rows[] = {{omake1Root, omake1Icon, omake1CountText}, {omake2Root, omake2Icon, omake2CountText}};
  for (std::size_t i = 0; i < std::size(rows); ++i) {
    const bool isThere = i < conversion.Bonuses.size();
    rows[i].Root.Show(isThere);
    if (!isThere) continue;
    const PointConversion::Bonus& bonus = conversion.Bonuses[i];
    rows[i].Icon.Fill({ContentType::Item, bonus.ItemId});
    rows[i].Count.Set(Change(bonus.Before, bonus.After));
  }
  okButton.OnClick([this] { Reply(true); });
}

extern constexpr PopupSamples PointConversionSamples = {
    {"ExchangeCharacterConfirmPopup", [](PopupManager& by) {
       by.Run(
           by.Open<ExchangeCharacterConfirmPopup>(PointConversion{.Counts = {0, 1, 2, 5, 12},
                                                                  .BeforePoint = 320,
                                                                  .AfterPoint = 427,
                                                                  .Bonuses = {{6003, 2, 3}},
                                                                  .Warning = "※ポイント変換したカードは消失します。"}));
     }}};
