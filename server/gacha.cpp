#include "server/gacha.h"

#include <algorithm>

#include "engine/device/random.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/master/rarity.h"
#include "server/content.h"

namespace {

using CharacterEnums::Rarity;

constexpr double HostShare = 0.5;

struct GachaFile {
  std::vector<GachaRow> All = ReadContent<std::vector<GachaRow>>("gacha.json", std::identity());
};

void Spread(std::vector<CardChance>& chances, const std::vector<int>& cards, Rarity rarity, double share) {
  for (const int card : cards) chances.push_back({card, rarity, share / double(cards.size())});
}

int DrawOne(const std::vector<CardChance>& chances) {
  constexpr int fine = 1'000'000'000;
  double left = double(RandomInt(0, fine - 1)) / fine;
  for (const CardChance& one : chances) {
    if ((left -= one.Share) < 0) return one.CardId;
  }
  return chances.empty() ? 0 : chances.back().CardId;
}

std::string CardLine(const CardChance& chance) {
  const CharacterCardModel& card = CharacterCardMap.OrFirst(chance.CardId);
  const auto& look = CharacterSeriesAppearanceMap.OrFirst(card.CharacterAppearanceId);
  return Format("<li>{0}　{1}　{2:0.000}%</li>\n", look.NickName, look.CardName, chance.Share * 100);
}

std::string RatesTable(const GachaRow& gacha, Rarity sure) {
  const std::vector<CardChance> chances = ChancesOf(gacha, sure);
  std::string html;
  for (const Rarity rarity : RatedRarities) {
    double sum = 0;
    std::string lines;
    for (const CardChance& one : chances) {
      if (one.Rarity != rarity) continue;
      sum += one.Share;
      lines += CardLine(one);
    }
    if (sum > 0) html += Format("<h2>{0}　{1:0.00}%</h2>\n<ul>\n{2}</ul>\n", FactsOf(rarity).Name, sum * 100, lines);
  }
  return html;
}

}  // namespace

const std::vector<GachaRow>& GachaRows() { return App::Get<GachaFile>().All; }

std::vector<CardChance> ChancesOf(const GachaRow& gacha, Rarity sure) {
  std::vector<CardChance> chances;
  double whole = 0;
  for (std::size_t i = 0; i < std::size(RatedRarities) && i < gacha.Rates.size(); ++i) {
    std::vector<int> hosts, others;
    for (const CharacterCardModel& card : CharacterCardMap) {
      if (card.Rarity != RatedRarities[i] || !IsWithinDuration(card.ReleaseAt, "") || card.ReleaseAt.empty()) continue;
      const bool isHost = std::ranges::count(gacha.Hosts, card.CharacterCardId) > 0;
      (isHost ? hosts : others).push_back(card.CharacterCardId);
    }
    if (RatedRarities[i] < sure || gacha.Rates[i] == 0 || hosts.size() + others.size() == 0) continue;
    const double share = gacha.Rates[i] / 100.0;
    const double forHosts = hosts.empty() ? 0 : others.empty() ? share : share * HostShare;
    Spread(chances, hosts, RatedRarities[i], forHosts);
    Spread(chances, others, RatedRarities[i], share - forHosts);
    whole += share;
  }
  for (CardChance& one : chances) one.Share /= whole;
  return chances;
}

std::vector<int> DrawCards(const GachaRow& gacha, const GachaWare& ware) {
  const std::vector<CardChance> usual = ChancesOf(gacha);
  std::vector<int> cards;
  for (int i = 0; i < ware.Cards; ++i) {
    const bool isSure = ware.Sure != Rarity::None && i + 1 == ware.Cards;
    cards.push_back(DrawOne(isSure ? ChancesOf(gacha, ware.Sure) : usual));
  }
  return cards;
}

std::optional<std::string> RatesPage(std::string_view page) {
  constexpr std::string_view start = "provisionRate/";
  if (!page.starts_with(start)) return std::nullopt;
  const int id = std::atoi(std::string(page.substr(start.size())).c_str());
  const GachaRow* gacha = FindBy(GachaRows(), &GachaRow::GachaId, id);
  if (!gacha) return std::nullopt;
  std::string html = Format(
      "<!doctype html>\n<html lang=\"ja\"><head><meta charset=\"utf-8\"><title>{0}</title></head>"
      "<body>\n<h1>{0}　提供割合</h1>\n<p>{1}</p>\n",
      gacha->Name, gacha->Detail);
  html += RatesTable(*gacha, Rarity::None);
  std::set<Rarity> told;
  for (const GachaWare& ware : gacha->Wares) {
    if (ware.Sure == Rarity::None || !told.insert(ware.Sure).second) continue;
    html += Format("<h1>「{0}」の最後の1枚</h1>\n", ware.Appeal) + RatesTable(*gacha, ware.Sure);
  }
  return html + "</body></html>\n";
}
