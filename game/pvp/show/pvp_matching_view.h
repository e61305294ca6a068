// Finds an opponent, shows both players, lets the player choose the fighters, and opens the battle. It is a part that
// covers its whole screen. Each Open function returns when that screen is shown again: true when the battle has begun
// and is open above it.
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
  Task<bool> Open(MiscEnums::LeagueType league, int rank);  // the player's place; 0: none
  Task<bool> OpenBattleShip(int battleShipId, int rank);
  Task<bool> OpenWithConnect(PvpMatchingResponse room);  // an exhibition match between two players
  void Leave();                                          // ends the search; asks first once there is an opponent

 protected:
  void Created() override;
  void Frame(float seconds) override;

 private:
  void Begin(PvpParticipants player, std::string text);
  Task<bool> Finish(Task<> match);
  Task<> Left();
  Task<> AskToLeave();
  Task<> Look(MiscEnums::LeagueType league, int battleShipId);
  Task<bool> Meet(PvpMatchingResponse found);  // false: a league's opponent has not come
  Task<> MeetFriend(PvpMatchingResponse found);
  Task<> MeetPlayer();
  Task<> ConnectionLost();  // to the opponent or the server
  Task<> MeetResident(std::string iv, std::string transaction);
  using Codes = PvpFormationView::Codes;
  Task<Codes> Choose(PvpParticipants player, PvpParticipants opponent);
  Task<> ShowOpponent(PvpParticipants opponent);
  Task<> CountDown();
  void Fight(PvpParticipants player, const Codes& chosen, PvpParticipants opponent, const Codes& rivals);

  std::shared_ptr<RTSocket> _room;
  std::optional<LeaveGuard> _leaveGuard;  // since there is an opponent
  PvpBattleStartModel _start;
  Signal<> _left;
  TaskSlot _countDown;
  bool _isLooking = false, _hasBegun = false;
  float _age = 0;
};
