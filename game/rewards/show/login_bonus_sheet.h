// The sheet of a login bonus: a cell for each day, with stamps on the received ones.
#pragma once
#include "game/gui/orbel_button.h"
#include "game/icons/contentable_icon.h"
#include "game/master/reward_rows.h"
#include "game/player/user_login_bonus_model.h"

class LoginBonusIcon : public Node {
  PARTS(ContentableIcon, icon)
  PARTS(Image, stamp, today)
  PARTS(Text, day, amount)

 public:
  void Fill(int loginBonusId, int dayNumber, bool isStamped, bool isToday);
  void StartStampAnime();
  void StopStampAnime();  // shows the stamp at once
  bool IsPlaying() const { return _stamping.Running(); }

 private:
  Task<> Stamp();
  Task<> Sound();
  TaskSlot _stamping, _sounding;
};

class LoginBonusSheetView : public Node {
  PARTS(Text, title, timeLimitText)
  PARTS(Many<LoginBonusIcon>, cells)
  PARTS(Node, lockRoot)
  void Created() override;

 public:
  PARTS(OrbelButton, shopButton)
  void Fill(const UserLoginBonusModel& bonus);
  // Animates the stamp of the current day.
  void StartStampAnime();
  void StopStampAnime();
  bool IsStampAnimePlaying() const { return _current && _current->IsPlaying(); }

 private:
  Ref<LoginBonusIcon> _current;
};

// The number of cells on a sheet: 1, 5, 10 or 15.
int SheetSizeOf(int loginBonusId);
