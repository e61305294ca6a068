// Downloads pictures, sounds and movies, with one gauge for all.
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
  bool BackScene() override { return true; }  // a download cannot be left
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

  std::string _without;  // the set of files to leave out
  Sizes _sizes;
  bool _isDiskFull = false;  // at the last attempt
};

// Whether files are missing. True also when the lists could not be loaded.
Task<bool> IsDownloadNeeded();
// Starts a full download from a menu: asks, then opens the download screen, which opens `next` at its end. False when
// nothing is missing or the player declines.
Task<bool> OpenAssetDownloadPopup(SceneName next = SceneNames::Mypage);
// Deletes all downloads, the stored master data and the marks of what was seen, then opens the title.
Task<> ClearCache();
