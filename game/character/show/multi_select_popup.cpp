#include "game/character/show/multi_select_popup.h"

void MultiSelectPopup::Fill(const Question& question, const MultiSelection& chosen) {
  _chosen.insert(chosen.Ids.begin(), chosen.Ids.end());
  title.Set(question.Title);
  warning.Set(question.Nothing);
  warning.Show(question.Options.empty());
  conditionRow.Show(question.CanBeAnd && !question.Options.empty());
  isAndCondition.On = chosen.IsAndCondition;
  options.Show(question.Options, [this](BarButton& button, const std::pair<int, std::string>& option) {
    button.SetText(option.second);
    button.Style(_chosen.contains(option.first) ? "selected" : "secondary");
    button.OnClick([this, id = option.first] {
      if (_chosen.erase(id) == 0) _chosen.insert(id);
      options.Refill();
    });
  });
  clearButton.OnClick([this] {
    _chosen.clear();
    options.Refill();
  });
  executeButton.OnClick([this] { Reply({{_chosen.begin(), _chosen.end()}, isAndCondition.On}); });
}
