#include "game/tutorial/show/light_tutorial_popup.h"

#include "game/assets/sound_manager.h"
#include "game/gui/popup_samples.h"
#include "game/tutorial/show/tutorial_again_popup.h"

using TutorialEnums::FunctionType;

namespace {

constexpr float TurnSeconds = 0.3f;

std::vector<LightTutorialModel> PagesOf(FunctionType function) {
  std::vector<LightTutorialModel> pages;
  for (const LightTutorialModel& page : LightTutorialMasters) {
    if (page.FunctionType == function) pages.push_back(page);
  }
  return pages;
}

}  // namespace

bool HasLightTutorial(FunctionType function) { return function != FunctionType::None && !PagesOf(function).empty(); }

void LightTutorialPopup::Created() {
  Options.AnimatesClosing = false;
  arrowLButton.OnClick([this] { listView.ShowRow(std::size_t(std::max(_page - 1, 0)), TurnSeconds); });
  arrowRButton.OnClick([this] { listView.ShowRow(std::size_t(_page + 1), TurnSeconds); });
}

void LightTutorialPopup::Fill(FunctionType function) {
  const auto pages = PagesOf(function);
  listView.Show(pages, [](LightTutorialElement& element, const LightTutorialModel& page) { element.Initialize(page); });
  listView.Enable(pages.size() > 1);
  _count = int(pages.size());
  OnSnap(0);
}

void LightTutorialPopup::Frame(float) {
  const int page = std::clamp(listView.Page(), 0, _count - 1);
  if (page == _page) return;
  OnSnap(page);
  App::Get<SoundManager>().PlaySe(SeType::SLIDE);
}

void LightTutorialPopup::OnSnap(int page) {
  _page = page;
  dots.ShowPage(page, _count);
  arrowLButton.Show(page > 0);
  arrowRButton.Show(page + 1 < _count);
}

extern constexpr PopupSamples LightTutorialSamples = {
    PlayerSample<LightTutorialPopup, TutorialEnums::FunctionType::SkillFortify>, Sample<TutorialAgainPopup>};
