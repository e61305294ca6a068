// Large posters for events and offers: each once a day, the newest first.
#pragma once
#include <deque>

#include "game/gui/loading.h"
#include "game/gui/popup_manager.h"
#include "game/master/title_rows.h"

class DailyAppealPopup : public PopupWindowBase {
  PARTS(OrbelButton, transitionButton, nextStepButton)
  void Created() override;
  void OnOpen() override { Run(Appear()); }
  void Dismiss() override { StepNext(); }

 public:
  void Fill(std::vector<const PopupAppealModel*> appeals);

 private:
  Task<> Appear();
  void StepNext();
  void Follow();
  std::deque<const PopupAppealModel*> _appeals;  // the first one is shown
};

std::vector<const PopupAppealModel*> GetNeedDailySortedAppeals();
Task<> ShowDailyAppealsIfNeeded();
