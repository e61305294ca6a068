#include "game/gacha/show/gacha_list_view.h"

#include <algorithm>

#include "game/core/server_timer.h"
#include "game/master/card_rows.h"

std::string GachaUtils::GetRemainTimeText(std::string_view closeDate) {
  const auto left = std::chrono::floor<std::chrono::seconds>(App::Get<ServerTimer>().GetRestTime(closeDate));
  return left.count() > 0 ? GetLimitTime(int(left.count())) : "終了しました";
}

int GachaUtils::HostOf(const GachaModel& gacha) {
  const int card = gacha.DisplayCardGroup.empty() ? 0 : gacha.DisplayCardGroup.front();
  return CharacterCardMap.OrFirst(card).CharacterAppearanceId;
}

// ---- GachaListItem

void GachaListItem::SetItem(const GachaModel& gacha, bool isChosen) {
  banner.Load(Format("tab_gacha_{0}@{1}", gacha.GachaId, GachaUtils::HostOf(gacha)));
  titleText.Set(gacha.Name);
  highlight.Show(isChosen);
  dim.Show(!isChosen);
  newBadge.Show(gacha.IsNew);
  freeBadge.Show(std::ranges::any_of(gacha.Products,
                                     [](const GachaProductModel& one) { return one.Cost < 1 && one.RemainCount > 0; }));
  _closeDate = gacha.CloseDate;
  const bool isOnce = std::ranges::all_of(gacha.Products, [](const auto& one) { return one.RemainCount.has_value(); });
  limitDate.Set(isOnce ? "1回だけ" : "常設");
  SetRemainDate();
  if (!_closeDate.empty()) Every(1, [this] { SetRemainDate(); });
}

void GachaListItem::SetRemainDate() {
  if (!_closeDate.empty()) limitDate.Set(GachaUtils::GetRemainTimeText(_closeDate));
}

// ---- GachaListView

void GachaListView::SetList(std::vector<GachaModel> gachas, int chosenId) {
  Show(std::move(gachas),
       [this, chosenId](GachaListItem& item, const GachaModel& gacha) {
         item.SetItem(gacha, gacha.GachaId == chosenId);
         item.OnClick([this, chosenId, id = gacha.GachaId] {
           if (id != chosenId) Chosen.Raise(id);
         });
       },
       {.From = Reader::Keep});
}
