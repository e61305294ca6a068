#include "server/endpoints.h"

#include <algorithm>

std::string Visit::Text(const std::string& name) const {
  const auto found = Form.find(name);
  return found == Form.end() ? "" : found->second;
}

std::shared_ptr<UserCharacterModel> Visit::Card(const std::string& objectCd) const {
  const auto found =
      std::ranges::find_if(Player.Characters, [&](const auto& card) { return card->ObjectCd == objectCd; });
  if (found == Player.Characters.end()) return nullptr;
  (*found)->SetMasterData();
  return *found;
}

std::optional<std::vector<std::shared_ptr<UserCharacterModel>>> Visit::Cards(const std::string& field) const {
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

std::vector<std::shared_ptr<UserCharacterModel>> Visit::Remove(const std::vector<std::string>& objectCds) {
  std::vector<std::shared_ptr<UserCharacterModel>> removed;
  for (const std::string& id : objectCds) {
    if (const auto card = Card(id)) removed.push_back(card);
    std::erase_if(Player.Characters, [&](const auto& card) { return card->ObjectCd == id; });
    std::erase_if(Player.Trainings, [&](const auto& training) { return training.CharacterCd == id; });
    for (const auto& deck : Player.Decks) {
      for (UserDeckSlotModel& slot : deck->Slots) {
        if (slot.CharacterCd == id) slot.CharacterCd.clear();
        std::erase(slot.linkCharacterCds, id);
      }
    }
  }
  return removed;
}

bool Visit::Has(int itemId, int count) const {
  const auto found = std::ranges::find_if(Player.Items, [&](const auto& item) { return item->ItemId == itemId; });
  return count >= 1 && found != Player.Items.end() && (*found)->Count >= count;
}

Diff<UserItemModel> Visit::Spend(int itemId, int count) {
  auto found = std::ranges::find_if(Player.Items, [&](const auto& item) { return item->ItemId == itemId; });
  if (found == Player.Items.end()) {
    Player.Items.push_back(std::make_shared<UserItemModel>());
    found = Player.Items.end() - 1;
    (*found)->ObjectCd = "i" + std::to_string(itemId);
    (*found)->ItemId = itemId;
    (*found)->Count = -count;
    return {.Added = {*found}};
  }
  (*found)->Count -= count;
  return {.Updated = {{*found}}};
}
