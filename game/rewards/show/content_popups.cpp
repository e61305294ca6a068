#include "game/rewards/show/content_popups.h"

#include "game/core/display_texts.h"
#include "game/gui/popup_samples.h"
#include "game/player/sample_data.h"

namespace {
constexpr int Columns = 5, RowsInView = 2;
constexpr float CellWidth = 148, RowHeight = 196, WindowHeight = 400;
}  // namespace

void ContentContextsPopupCell::Fill(const ContentContextModel& content) {
  icon.Fill(content);
  name.Set(DefineShortNameFrom(content.ContentType, content.ContentId));
  amount.Set("×" + ToCurrencyString(content.Amount));
}

void ContentContextsPopup::Created() {
  Options.KeepsDisplay = true;
  Options.OpeningSe = SeType::GET;
}

// Sizes the popup to its contents. More than two rows scroll.
void ContentContextsPopup::Fill(std::string titleText, std::string descriptionText, Contents contents) {
  title.Set(std::move(titleText));
  description.Set(std::move(descriptionText));
  const int columns = std::clamp(int(contents.size()), 1, Columns);
  const int rows = std::clamp((int(contents.size()) + Columns - 1) / Columns, 1, RowsInView);
  list.Set("columns", std::to_string(columns));
  list.Rules.Width = {Length::Units, CellWidth * float(columns)};
  panel.Rules.Height = {Length::Units, WindowHeight + RowHeight * float(rows - 1)};
  panel.Relayout();
  list.Show(std::move(contents),
            [](ContentContextsPopupCell& cell, const ContentContextModel& content) { cell.Fill(content); });
}

extern constexpr PopupSamples ContentSamples = {
    {"ContentContextsPopup",
     [](PopupManager& by) {
       by.Run(by.Open<ContentContextsPopup>("ミッション達成！", "報酬を受け取りました", SampleContents()));
     },
     true}};
