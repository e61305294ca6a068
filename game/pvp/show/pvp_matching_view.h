// From the wish for an opponent to the fight: looks for one, shows both, lets the player choose who fights, and opens
// the battle. A screen has it as a part that covers it all. Each of the roads below goes on when the player is back on
// that screen: true when the fight has begun, and it lies above.
#pragma once
#include "game/gui/fighter_view.h"
#include "game/gui/leave_guard.h"
#include "game/pvp/online/matching_socket.h"
#include "game/pvp/online/rt_socket.h"
#include "game/pvp/pvp_battle_start_model.h"
#include "game/pvp/show/pvp_formation_view.h"
#include "game/pvp/show/pvp_participant_view.h"

class PvpMatchingView : public Node {
  PARTS(Image, ground, thunder, versusLogo)
  PARTS(Many<FighterView>, dolls)
  PARTS(FavoriteView, playerFavorite)
  PARTS(RightFavoriteView, opponentFavorite)
  PARTS(PvpParticipantView, playerInfo, opponentInfo)
  PARTS(Text, matchingText, remainTimeText, roomNumber)
  PARTS(Node, time, room)
  PARTS(OrbelButton, leaveButton)
  PARTS(PvpFormationView, formationView)

 public:
  Task<bool> Open(MiscEnums::LeagueType league, int rank);  // the player's place; below 1: none
  Task<bool> OpenBattleShip(int battleShipId, int rank);
  Task<bool> OpenWithConnect(PvpMatchingResponse room);  // an exhibition match, with somebody who knows its number
  void Leave();                                          // gives up looking; with an opponent there it asks first

 protected:
  void Created() override;
  void Frame(float seconds) override;

 private:
  void Begin(PvpParticipants player, std::string text);
  Task<bool> Finish(Task<> road);
  Task<> Left();
  Task<> AskToLeave();
  Task<> Look(MiscEnums::LeagueType league, int battleShipId);
  Task<> Meet(PvpMatchingResponse found);
  Task<> MeetPlayer();
  Task<> Part();  // until the other one or the line is lost
  Task<> MeetResident(std::string iv, std::string transaction);
  using Codes = PvpFormationView::Codes;
  Task<Codes> Choose(PvpParticipants player, PvpParticipants opponent);
  Task<> ShowOpponent(PvpParticipants opponent);
  Task<> CountDown();
  void Fight(PvpParticipants player, const Codes& chosen, PvpParticipants opponent, const Codes& rivals);

  std::shared_ptr<RTSocket> _room;
  std::optional<LeaveGuard> _stake;  // from the moment on in which there is an opponent
  PvpBattleStartModel _start;
  Signal<> _left;
  TaskSlot _countDown;
  bool _isLooking = false, _hasBegun = false;
  float _age = 0;
};
