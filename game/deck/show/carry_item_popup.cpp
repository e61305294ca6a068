#include "game/deck/show/carry_item_popup.h"

#include <algorithm>

#include "game/gui/dialogs.h"

namespace {
constexpr std::size_t MaxItems = 2;
}

void CarryItemPopup::Fill(ItemManager::Items offered, ItemManager::Items chosen) {
  _chosen = std::move(chosen);
  message.Show(offered.empty());
  listView.Show(offered, [this](QuestItemView& view, const std::shared_ptr<UserItemModel>& item) {
    const bool isChosen = std::ranges::find(_chosen, item) != _chosen.end();
    view.icon.Fill({ContentType::Item, item->ItemId, item->Count - isChosen}, true);
    view.itemName.Set(item->ItemMaster().ItemName);
    view.description.Set(FormatDescription(item->ItemMaster()));
    view.chosen.Show(isChosen);
    view.button.OnClick([this, item] { return Tap(item); });
  });
  resetButton.OnClick([this] { Reply(Answer()); });
  decisionButton.OnClick([this] { Reply(_chosen); });
  ShowChoice();
}

Task<> CarryItemPopup::Tap(std::shared_ptr<UserItemModel> item) {
  if (std::erase(_chosen, item) == 0) {
    if (_chosen.size() >= MaxItems)
      co_return co_await Tell("持ち込みアイテムを追加できません", "持ち込みアイテムは2つまで使用可能です。");
    _chosen.push_back(item);
  }
  ShowChoice();
}

void CarryItemPopup::ShowChoice() {
  remaining.Set(Format("あと{0}個まで使用できます", MaxItems - _chosen.size()));
  listView.Refill();
}
