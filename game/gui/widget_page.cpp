#include "game/gui/widget_page.h"

#include <numeric>

#include "engine/base/format.h"
#include "game/core/scene_names.h"
#include "game/gui/dialogs.h"
#include "game/gui/screen_facts.h"

void WidgetPage::Created() {
  choice.SetTexts({"参加自由", "承認制"});
  marked.Set(Markup("<size=60%>Lv.</size><b>{0}</b> <color=#ee4a34>HP {1:#,0}</color> {2}", 82, 12345, "<そのまま>"));
  confirm.OnClick([this] { return Count(); });
  std::vector<int> rows(200);
  std::iota(rows.begin(), rows.end(), 1);
  list.Show(rows, [this](WidgetRow& row, int number) {
    row.picture.Load(Format("{0}_Icon/icon_chara_n_{0}", 1000 + number * 7));
    row.name.Set(Format("{0}番目の客人", number));
    row.take.OnClick([this] { counter.Set(std::to_string(++_count)); });
  });
  fighter.Size = 0.6f;
  fighter.Load(5013);
}

Task<> WidgetPage::Count() {
  if (co_await Ask("確認", "数えますか？", "確認")) counter.Set(std::to_string(++_count));
}

void WidgetPage::FirstShown() { Run(PlayMoves()); }

Task<> WidgetPage::PlayMoves() {
  for (;;) {
    for (const Move& move : Moves()) {
      fighter.Play(move.Name);
      moveName.Set(std::string(move.Name));
      co_await Seconds(move.Length() + (move.Loops ? 0.8f : 0.35f));
    }
  }
}

extern constexpr ScreenFacts WidgetPageScreen{
    .Name = SceneNames::WidgetPage, .Make = &MakeScreen<WidgetPage>, .Header = false};
