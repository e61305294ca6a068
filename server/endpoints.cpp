#include "server/endpoints.h"

#include <algorithm>

#include "engine/base/letters.h"
#include "game/core/collections.h"
#include "game/deck/lineup.h"

std::string CallContext::Text(const std::string& name) const {
  if (Fields) Fields->insert(name);
  const auto found = Form.find(name);
  return found == Form.end() || !IsWhole(found->second) ? "" : found->second;
}

static int Limited(const std::string& number) {
  constexpr long long Most = 1'000'000'000;
  return int(std::clamp(std::strtoll(number.c_str(), nullptr, 10), 0LL, Most));
}

int CallContext::Int(const std::string& name) const { return Limited(Text(name)); }

std::optional<std::vector<int>> CallContext::Ints(const std::string& name) const {
  std::string text = Text(name);
  if (text.starts_with('[') != text.ends_with(']')) return std::nullopt;
  std::erase_if(text, [](char sign) { return sign == '[' || sign == ']' || sign == '"'; });
  std::vector<int> numbers;
  for (const std::string& one : Split(text, ',')) numbers.push_back(Limited(one));
  return numbers;
}

std::shared_ptr<UserCharacterModel> CallContext::Card(const std::string& objectCd) const {
  return FindBy(Player.Characters, &UserCharacterModel::ObjectCd, objectCd);
}

std::optional<std::vector<std::shared_ptr<UserCharacterModel>>> CallContext::Cards(const std::string& field) const {
  const std::string text = Text(field);
  const auto ids = text.starts_with('[') ? FromJson<std::vector<std::string>>(text) : Split(text, ',');
  if (!ids) return std::nullopt;
  std::vector<std::shared_ptr<UserCharacterModel>> cards;
  for (const std::string& id : *ids) {
    const auto card = Card(id);
    if (!card || std::ranges::find(cards, card) != cards.end()) return std::nullopt;
    cards.push_back(card);
  }
  return cards;
}

std::vector<std::shared_ptr<UserCharacterModel>> CallContext::Remove(const std::vector<std::string>& objectCds) {
  std::vector<std::shared_ptr<UserCharacterModel>> removed;
  for (const std::string& id : objectCds) {
    if (const auto card = Card(id)) removed.push_back(card);
    std::erase_if(Player.Characters, [&](const auto& card) { return card->ObjectCd == id; });
    std::erase_if(Player.Trainings, [&](const auto& training) { return training.CharacterCd == id; });
    for (const auto& deck : Player.Decks) TakeOut(*deck, id);
  }
  return removed;
}

bool CallContext::Has(int itemId, int count) const {
  const auto item = FindBy(Player.Items, &UserItemModel::ItemId, itemId);
  return count >= 1 && item && item->Count >= count;
}

Diff<UserItemModel> CallContext::Spend(int itemId, int count) {
  const auto held = FindBy(Player.Items, &UserItemModel::ItemId, itemId);
  if (held) {
    held->Count = Plus(held->Count, -std::int64_t(count));
    return {.Updated = {{held}}};
  }
  const auto item = Player.Items.emplace_back(std::make_shared<UserItemModel>());
  item->ObjectCd = "i" + std::to_string(itemId);
  item->ItemId = itemId;
  item->Count = -count;
  return {.Added = {item}};
}

// ---- the list of all endpoints

static Endpoints AllOf(std::initializer_list<void (*)(Endpoints&)> features) {
  Endpoints endpoints;
  for (const auto add : features) add(endpoints);
  return endpoints;
}

const Endpoints& PlayerEndpoints() {
  static const Endpoints all =
      AllOf({AddPlayerEndpoints,     AddAccountEndpoints,  AddCardEndpoints,       AddBattleEndpoints,
             AddLimitBreakEndpoints, AddTrainingEndpoints, AddQuestEndpoints,      AddPresentEndpoints,
             AddLoginBonusEndpoints, AddMissionEndpoints,  AddDeckEndpoints,       AddCustomizeEndpoints,
             AddShopEndpoints,       AddNewsEndpoints,     AddGachaEndpoints,      AddTransferEndpoints,
             AddExchangeEndpoints,   AddLibraryEndpoints,  AddFriendEndpoints,     AddLeagueEndpoints,
             AddExhibitionEndpoints, AddGuildEndpoints,    AddGuildEntryEndpoints, AddReliefEndpoints});
  return all;
}

const Endpoints& OpenEndpoints() {
  static const Endpoints all = AllOf({AddInquiryEndpoints, AddOpenTransferEndpoints});
  return all;
}
