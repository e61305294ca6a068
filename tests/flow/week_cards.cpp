// How the simulated player forms a team and raises cards.
#include <algorithm>

#include "game/card/skill_fortify_rules.h"
#include "game/character/character_manager.h"
#include "game/character/fortify_materials.h"
#include "game/character/show/point_conversion.h"
#include "game/character/training_manager.h"
#include "game/collection/exchange_manager.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/deck/auto_formation.h"
#include "game/deck/deck_manager.h"
#include "game/master/queries.h"
#include "game/master/rarity.h"
#include "game/player/item_manager.h"
#include "game/player/outbox.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_rules.h"
#include "tests/flow/week.h"

namespace {

constexpr int GoldKept = 5000, GoldSaved = 50000;

UserModel& Me() { return App::Get<UserManager>().GetUser(); }
const QuestRecords& Records() { return App::Get<QuestManager>().Records(); }

}  // namespace

void Week::FormTeam() {
  const Lineup lineup = ProcessAutoFormation(*Me().Characters, GetUnlockedDeckLinkCount(Me().Info->Level()));
  auto& decks = App::Get<DeckManager>();
  decks.ChangeLineup(1, lineup);
  auto& outbox = App::Get<Outbox>();
  outbox.Run(outbox.SendTeams());
  WaitFor([&] { return !outbox.Holds(TeamsEntry); });
  _team.clear();
  _power = 0;
  for (const Lineup::Place& place : lineup.Places) {
    if (!place.Member) continue;
    _team.push_back(Me().GetCharacter(place.Member->ObjectCd));
    _power += place.GetDeckTotalPower();
  }
  ChoosePupils();
}

// Chooses the team and the cards that the next stage requires. When few of these can still grow, adds the rarest of the
// others.
void Week::ChoosePupils() {
  constexpr int Enough = 3;
  _pupils = _team;
  const auto add = [&](const Card& card) {
    const auto isSame = [&](const Card& one) { return one->CharacterCardId == card->CharacterCardId; };
    if (std::ranges::none_of(_pupils, isSame)) _pupils.push_back(card);
  };
  if (const QuestEpModel* landing = NextLanding()) std::ranges::for_each(FightersFor(*landing), add);
  const auto canGrow = [](const Card& card) {
    return !card->IsLevelMax() || !card->IsLimitBreakMaxedOut() || !card->IsSkillLevelsMax();
  };
  Cards others = *Me().Characters;
  std::ranges::stable_sort(others, std::greater(),
                           [](const Card& card) { return std::pair(card->Rarity(), card->GetViewDeckTotalPower()); });
  for (const Card& card : others) {
    if (std::ranges::count_if(_pupils, canGrow) >= Enough) return;
    add(card);
  }
}

int Week::MeanLevel(const Cards& cards) {
  int sum = 0;
  for (const Card& card : cards) sum += card->Level;
  return sum / std::max(1, int(cards.size()));
}

// Keeps the best card of each kind when room for cards runs out.
void Week::Convert() {
  constexpr std::size_t Many = 120;
  Cards all = *Me().Characters;
  if (all.size() < Many) return;
  std::ranges::stable_sort(all, std::greater(), [](const Card& card) { return card->GetViewDeckTotalPower(); });
  std::set<int> kinds;
  std::vector<std::string> spare;
  for (const Card& card : all) {
    const bool isNeeded = IsTraining(*card) || IsInDeck(*card);
    if (!kinds.insert(card->CharacterCardId).second && !isNeeded && ReasonAgainstConversion(*card).empty())
      spare.push_back(card->ObjectCd);
  }
  if (!spare.empty()) Get(App::Get<CharacterManager>().RequestCharacterSell(spare));
}

// Uses cards of the same appearance first, then books.
void Week::RaiseSkills() {
  auto& manager = App::Get<CharacterManager>();
  for (const Card& card : Cards(_pupils)) {
    if (card->IsSkillLevelsMax()) continue;
    Cards others = *Me().Characters;
    std::erase_if(others, [&](const Card& one) { return std::ranges::count(_pupils, one) > 0; });
    std::vector<std::string> twins;
    for (const Card& twin : FilterSkillFortifyCharacters(*card, others, true)) {
      if (twins.size() < MostFortifyMaterials) twins.push_back(twin->ObjectCd);
    }
    if (!twins.empty() && _gold > GoldKept * 2 && Get(manager.SkillFortifiedByCharacter(card->ObjectCd, twins)))
      ++_today.Raised;
    const auto& facts = FactsOf(card->Rarity());
    const int each = CostPerFortify(card->Rarity(), 1);
    const int count = std::min({int(Owned(facts.SkillFortifyItem)), int((_gold - GoldKept) / each),
                                card->TotalSkillMaxLevel() - card->TotalSkillLevel()});
    if (count > 0 && Get(manager.SkillFortifiedByItem(card->ObjectCd, facts.SkillFortifyItem, count)))
      _today.Raised += count;
  }
}

// A training that ends soon is not paid off.
void Week::FetchPupils() {
  constexpr int Hourglass = 5002;
  auto& trainings = App::Get<TrainingManager>();
  for (const UserTrainingModel& training : std::vector(trainings.Models())) {
    const bool isOver = App::Get<ServerTimer>().GetElapsedTime(training.CompleteDate) >= 0;
    if (isOver || Owned(Hourglass) >= GetSkipCostCount(1, training.CompleteDate))
      Get(trainings.End(training.TrainingAreaId, isOver ? 0 : Hourglass));
  }
}

// Sends the cards with the least experience to the area that gives most for a ticket.
void Week::Train() {
  auto& trainings = App::Get<TrainingManager>();
  std::vector<TrainingModel> places(TrainingMasters.begin(), TrainingMasters.end());
  std::ranges::stable_sort(places, std::greater(),
                           [](const auto& one) { return one.Exp / std::max(1, one.TicketCount); });
  for (const TrainingModel& place : places) {
    const auto isCleared = [](int episode) { return IsCleared(Records(), episode); };
    const auto tickets = FindBy(*Me().Items, &UserItemModel::ItemId, place.TicketId);
    if (!IsDisplayable(place, false, true) || IsLocked(place, isCleared) || trainings.In(place.TrainingAreaId) ||
        !tickets || tickets->Count < place.TicketCount || _gold < place.MoneyCount)
      continue;
    Cards free = _pupils;
    std::erase_if(free, [](const Card& card) { return card->IsLevelMax() || IsTraining(*card); });
    if (free.empty()) return;
    const Card pupil = *std::ranges::min_element(free, {}, [](const Card& card) { return card->Exp; });
    if (Get(trainings.Start(place.TrainingAreaId, pupil->ObjectCd))) ++_today.Trained;
  }
}

int Week::BooksWanted(int book) const {
  int levels = 0;
  for (const Card& card : _pupils) {
    if (FactsOf(card->Rarity()).SkillFortifyItem == book)
      levels += card->TotalSkillMaxLevel() - card->TotalSkillLevel();
  }
  return levels - int(Owned(book));
}

// Spends each kind of medal on the first product that it can buy. Gold and books are spent only when there are more
// than skills will need soon.
void Week::Exchange() {
  auto& exchanges = App::Get<ExchangeManager>();
  if (!Get(exchanges.LoadUserDataOnDemand())) return;
  const auto isBook = [](int id) { return id / 1000 == 6; };
  const auto isWanted = [&](const ExchangeShopProductModel& row, int medal) {
    const bool isMissing = isBook(row.ContentId) && BooksWanted(row.ContentId) > 0;
    if (isBook(medal)) return -BooksWanted(medal) >= row.MedalCount && (isMissing || !isBook(row.ContentId));
    if (medal == ItemConst::MarkaId) return _gold - row.MedalCount > (isMissing ? 2 * GoldKept : GoldSaved);
    return medal / 1000 == 4;  // gems are saved
  };
  for (const UserExchangeModel& shop : std::vector(exchanges.GetUserExchangeModels())) {
    const int medal = ExchangeShopMap.OrFirst(shop.ShopId).MedalId;
    for (const UserExchangeProductModel& product : shop.Products) {
      const auto* row = ExchangeShopProductListMap.Find(product.ProductId);
      while (row && product.ShouldDisplay == 1 && isWanted(*row, medal) &&
             !ValidateBeforeExchangeRequest(shop.ShopId, product.ProductId) &&
             Get(exchanges.Exchange(shop.ShopId, product.ProductId, 1)))
        ++_today.Exchanged;
    }
  }
}
