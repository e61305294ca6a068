// Fetches what the game needs: pictures, then sounds, then movies, behind one gauge.
#pragma once
#include "engine/ui/gauge.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/core/scene_names.h"
#include "game/gui/fighter_view.h"
#include "game/gui/scene_view.h"
#include "game/gui/tips_view.h"
#include "game/title/download_screen.h"

class DownloadView : public BaseSceneView {
  PARTS(Image, illustration)
  PARTS(FighterView, walker)
  PARTS(Gauge, gauge)
  PARTS(Text, percent, amount)
  PARTS(TipsViewController, tips)

 public:
  Task<> Initialize() override;
  bool BackScene() override { return true; }  // nobody leaves half way
  struct Sizes {
    std::int64_t Pictures = 0, Sounds = 0, Movies = 0;
    std::int64_t Total() const { return Pictures + Sounds + Movies; }
  };

 private:
  Task<> Download();
  Task<bool> LoadUntilDone();
  Task<bool> AskForRoom();
  Task<bool> LoadAssets();
  Task<> Illustrate();
  void ShowProgress(std::int64_t before, std::int64_t stage, float share);

  std::string _without;  // the set that is left out
  Sizes _sizes;
  bool _isDiskFull = false;  // as the last try found it
};

// Whether the download screen has something to do; also when that cannot be told.
Task<bool> IsDownloadNeeded();
// Asks before a full download from a menu, and goes to the screen, which leads on to the next one. False when there is
// nothing to fetch or the player declines.
Task<bool> OpenAssetDownloadPopup(SceneName next = SceneNames::Mypage);
// Forgets everything that was fetched, the stored master data and what was seen, then opens the title.
Task<> ClearCache();
