// The list of open gachas.
#pragma once
#include "engine/ui/list.h"
#include "game/gacha/gacha_records.h"
#include "game/gui/orbel_button.h"

class GachaListItem : public OrbelButton {
  PARTS(Image, banner)
  PARTS(Text, titleText, limitDate)
  PARTS(Node, highlight, dim, newBadge, freeBadge)

 public:
  void SetItem(const GachaModel& gacha, bool isChosen);

 private:
  void SetRemainDate();
  std::string _closeDate;
};

class GachaListView : public List {
 public:
  void SetList(std::vector<GachaModel> gachas, int chosenId);
  Signal<int> Chosen;
};

namespace GachaUtils {
std::string GetRemainTimeText(std::string_view closeDate);  // "あと3日"
// The card whose picture represents a gacha: the first one that it displays.
int HostOf(const GachaModel& gacha);
}  // namespace GachaUtils
