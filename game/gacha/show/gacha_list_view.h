// The draws that are open, one below the other.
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
// Whose picture stands for a gacha: the first card that it shows.
int HostOf(const GachaModel& gacha);
}  // namespace GachaUtils
