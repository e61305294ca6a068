#include "game/deck/show/team_pages_view.h"

#include "game/assets/sound_manager.h"
#include "game/core/handover.h"
#include "game/master/queries.h"

int TeamPagesView::UnlockedLinks() { return User().Info ? GetUnlockedDeckLinkCount(User().Level()) : 0; }

void TeamPagesView::MakePages() {
  displaySwitchButton.OnClick([this] {
    _showsLinks = !_showsLinks;
    displaySwitchButton.Style(_showsLinks ? "selected" : "secondary");
    pages.Refill();
    ShowTeam();
  });
  arrowLButton.OnClick([this] { TurnTo(_page - 1); });
  arrowRButton.OnClick([this] { TurnTo(_page + 1); });
  pages.Enable(User().IsFinishedTutorial());  // the guide speaks of the first team
  pages.Moved.Listen(this, [this](float) { Turned(); });
}

// A team may have been added.
void TeamPagesView::ShowRecord() {
  std::vector<int> ids;
  for (const UserDeckPtr& deck : Decks().Decks()) ids.push_back(deck->DeckId);
  pages.Show(ids, [this](DeckView& page, int deckId) { ShowPage(page, deckId); }, {.From = Reader::Keep});
  ShowTeam();
}

// DeckIndex names the team to show. The pages have their sizes after the first frame.
Task<> TeamPagesView::OpenPage() {
  co_await Frames(1);
  _page = std::clamp(DeckIndex.Peek().value_or(0), 0, int(pages.Count()) - 1);
  pages.ShowRow(std::size_t(_page));
  Arrived();
}

// Beyond the last team comes the first one.
void TeamPagesView::TurnTo(int page) {
  const int count = int(pages.Count());
  if (count > 0) pages.ShowRow(std::size_t((page + count) % count), 0.3f);
}

void TeamPagesView::Turned() {
  if (_page < 0 || _page == pages.Page() || pages.Page() >= int(pages.Count())) return;
  _page = pages.Page();
  KeepPage();
  App::Get<SoundManager>().PlaySe(SeType::SLIDE);
  Arrived();
}

UserDeckModel& TeamPagesView::Deck() const {
  const auto& decks = Decks().Decks();
  return *decks[std::min(std::size_t(std::max(_page, 0)), decks.size() - 1)];
}
