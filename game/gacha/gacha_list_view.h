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
  void SetHighlight(int gachaId);
  Signal<int> Chosen;

 private:
  int _chosen = 0;
};

namespace GachaUtils {
std::string GetRemainTimeText(std::string_view closeDate);  // "あと3日"
// Whose picture stands for a gacha: the first card that it shows.
int HostOf(const GachaModel& gacha);
}  // namespace GachaUtils
