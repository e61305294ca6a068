// Chooses any number of things by their names.
#pragma once
#include <set>

#include "engine/ui/list.h"
#include "engine/ui/toggle.h"
#include "game/gui/bar_button.h"
#include "game/gui/popup_manager.h"

struct MultiSelection {
  std::vector<int> Ids;
  bool IsAndCondition = false;  // all of them, not any
};

class MultiSelectPopup : public PopupWindowBase {
  PARTS(Text, title, warning)
  PARTS(List, options)
  PARTS(Node, conditionRow)
  PARTS(Toggle, isAndCondition)
  PARTS(OrbelButton, clearButton, executeButton)

 public:
  using Answer = MultiSelection;
  struct Question {
    std::string Title, Nothing;  // Nothing: the text when there are no options
    std::vector<std::pair<int, std::string>> Options;
    bool CanBeAnd = false;
  };
  void Fill(const Question& question, const MultiSelection& chosen);

 private:
  std::set<int> _chosen;
};
