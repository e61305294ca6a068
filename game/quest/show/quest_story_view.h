// The main story's screen: a theatre for each series, and the stories of the chosen one.
#pragma once
#include "game/gui/page_dots.h"
#include "game/gui/scene_view.h"
#include "game/quest/show/story_list.h"

class SeriesListItem : public Node {
  PARTS(Image, theatre)
  PARTS(Many<Image>, cast)
  PARTS(Text, title, count)
  PARTS(Node, dim)
  OPTIONAL_PARTS(Node, campaign)

 public:
  void UpdateItem(const QuestSeriesModel& series, const MarkedText& below);
  void ShowCampaign();
  void Stand(float distance);  // `distance`: pages from the middle. Farther theatres are smaller and darker
  Task<> Hop();

 private:
  const QuestSeriesModel* _series = nullptr;
};

// The row of theatres. It snaps to one of them.
class SeriesListView : public ScrollView {
 public:
  void SetSeries(const std::vector<const QuestSeriesModel*>& series, int all);
  void ShowCampaigns();
  void SetTargetBy(int index, float seconds = 0);
  int PageAt(float offset) const;
  int Current() const { return PageAt(Offset()); }
  Signal<int> Settled;

 protected:
  void ArrangeChildren() override;
  void Frame(float seconds) override;
  void DragBegan(const Touch& touch) override;
  void DragEnded(const Touch& touch) override;
  bool Snaps() const override { return true; }
  float SnapTo(float offset) override;

 private:
  std::vector<SeriesListItem*> _items;
  int _settled = -1, _front = -1;
  int _first = -1;              // the page to show after the next layout; -1: none
  std::optional<int> _grabbed;  // the theatre from which a drag began
};

class QuestStoryView : public BaseSceneView {
  PARTS(SeriesListView, seriesListView)
  PARTS(OrbelButton, leftArrow, rightArrow, campaignButton)
  PARTS(PageDots, dots)
  PARTS(StoryListView, storyListView)

 public:
  Task<> Initialize() override;
  Task<bool> ReInitialize() override;

 protected:
  void Shown() override;
  void ShowRecord() override;

 private:
  void UpdateView();
  void OnSelectSeries(int index);
  void Step(int way);
  std::vector<const QuestSeriesModel*> _series;
  int _current = -1;
};
