// The draws that this server offers, as content/gacha.json describes them, and their chances. What is shown of the
// chances and what is drawn come from the same function.
#pragma once
#include <string>
#include <vector>

#include "game/gacha/gacha_records.h"
#include "game/master/card_rows.h"
#include "server/endpoints.h"

// A draw that can be bought.
struct GachaWare {
  RECORD((int, Id, "id"), (int, Cards, "cards"), (int, Resource, "resource"), (int, Cost, "cost"),
         (std::string, Appeal, "appeal"), (CharacterEnums::Rarity, Sure, "sure"),  // the least that the last card is
         (int, Times, "times"),  // so often in a day, a month or ever; 0: as often as one likes
         (std::string, Per, "per"), (int, Medals, "medals"),  // for each card
         (Contents, Bonus, "bonus"))                          // on top of the cards
};

struct GachaRow {
  RECORD((int, GachaId, "gacha_id"), (std::string, Name, "name"), (std::string, Detail, "detail"),
         (std::string, Opens, "opens"),       // "newcomer": until it was drawn, "turn": half a month each, "steps": one
                                              // ware after another, anew each month; else always
         (std::vector<int>, Rates, "rates"),  // of the rarities below, in per cent
         (std::vector<int>, Hosts, "hosts"),  // half of what their rarity comes falls on these cards
         (std::vector<int>, Shown, "shown"), (std::vector<GachaWare>, Wares, "wares"))
};
const std::vector<GachaRow>& GachaRows();
inline constexpr CharacterEnums::Rarity RatedRarities[] = {CharacterEnums::Rarity::SRPlus, CharacterEnums::Rarity::SR,
                                                           CharacterEnums::Rarity::RPlus, CharacterEnums::Rarity::R,
                                                           CharacterEnums::Rarity::N};

struct CardChance {
  int CardId = 0;
  CharacterEnums::Rarity Rarity = {};
  double Share = 0;  // of 1
};
// Of every card that can come. With `sure`, only cards of that rarity and above come, and their chances fill the whole.
std::vector<CardChance> ChancesOf(const GachaRow& gacha, CharacterEnums::Rarity sure = {});
// The cards of one draw, by their ids.
std::vector<int> DrawCards(const GachaRow& gacha, const GachaWare& ware);

// The open draws that the player has not looked at yet; for the badges.
std::vector<int> NewGachas(Visit& visit);
// How often the player can still buy a ware now; -1: as often as one likes.
int DrawsLeft(Visit& visit, int wareId);
// What the web site tells of the chances: "provisionRate/3/index.html". Nothing for other pages.
std::optional<std::string> RatesPage(std::string_view page);
