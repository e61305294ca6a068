// The menu of all battles against other players: both leagues, the exhibition matches and the battleship.
#pragma once
#include "game/core/screen.h"
#include "game/gui/popup_manager.h"
#include "game/icons/league_grade_icon.h"
#include "game/player/pvp_records.h"

class LeagueTopButton : public OrbelButton {
  PARTS(LeagueGradeIcon, grade)
  PARTS(Text, status, season, term, condition)
  PARTS(Node, mask, campaign)

 public:
  void Fill(MiscEnums::LeagueType league, const UserLeagueModel* record);

 private:
  void Lock(std::string why);
};

class LeagueTopModal : public PopupWindowBase {
  PARTS(LeagueTopButton, aLeagueButton, sLeagueButton)
  PARTS(OrbelButton, exhibitionButton, battleShipButton)
  PARTS(Text, battleShipTerm, battleShipPlace, battleShipOpens)
  PARTS(Node, battleShipMask, inTerm, outOfTerm)

 protected:
  void Created() override;
  void ShowRecord() override;

 private:
  void Enter(Destination to);
  Task<> TellPlace(int battleShipId);
  int _shipId = 0;  // the battleship whose place was asked for
};

// While battles are closed for maintenance, tells the player so instead.
Task<> OpenLeagueTop();
