// The draws from content/gacha.json and their chances. The displayed chances come from the function that is used for
// drawing.
#pragma once
#include <string>
#include <vector>

#include "game/gacha/gacha_records.h"
#include "game/master/card_rows.h"
#include "server/endpoints.h"

// A draw that can be bought.
struct GachaWare {
  RECORD((int, Id, "id"), (int, Cards, "cards"), (int, Resource, "resource"), (int, Cost, "cost"),
         (std::string, Appeal, "appeal"),
         (CharacterEnums::Rarity, Sure, "sure"),              // the minimum rarity of the last card
         (int, Times, "times"),                               // the limit in each `Per`; 0: none
         (std::string, Per, "per"), (int, Medals, "medals"),  // for each card
         (Contents, Bonus, "bonus"))                          // in addition to the cards
};

struct GachaRow {
  RECORD((int, GachaId, "gacha_id"), (std::string, Name, "name"), (std::string, Detail, "detail"),
         (std::string, Opens, "opens"),  // "newcomer": until drawn; "turn": half a month each; "steps": one ware after
                                         // another, again each month; else always
         (std::vector<int>, Rates, "rates"),  // of the rarities, in percent
         (std::vector<int>, Hosts, "hosts"),  // cards that share half of their rarity's chance
         (std::vector<int>, Shown, "shown"), (std::vector<GachaWare>, Wares, "wares"))
};
const std::vector<GachaRow>& GachaRows();
inline constexpr CharacterEnums::Rarity RatedRarities[] = {CharacterEnums::Rarity::SRPlus, CharacterEnums::Rarity::SR,
                                                           CharacterEnums::Rarity::RPlus, CharacterEnums::Rarity::R,
                                                           CharacterEnums::Rarity::N};

struct CardChance {
  int CardId = 0;
  CharacterEnums::Rarity Rarity = {};
  double Share = 0;  // from 0 to 1
};
// The chances of all cards. `sure` leaves out lower rarities, and the rest adds up to 1.
std::vector<CardChance> ChancesOf(const GachaRow& gacha, CharacterEnums::Rarity sure = {});
// The cards of one draw, by their ids.
std::vector<int> DrawCards(const GachaRow& gacha, const GachaWare& ware);

// The open gachas that the player has not seen, for the badges.
std::vector<int> NewGachas(CallContext& context);
// How often the player can still buy this; -1: no limit.
int DrawsLeft(CallContext& context, int wareId);
// The page "provisionRate/3/index.html" with the chances. Nothing for other pages.
std::optional<std::string> RatesPage(std::string_view page);
