// The player's connection to the room of a match. Destroying it closes the connection.
#pragma once
#include <memory>

#include "engine/net/socket_client.h"
#include "game/pvp/exhibition_calls.h"
#include "game/pvp/online/room.h"
#include "game/pvp/pvp_participants.h"

class RTSocket : public Room {
 public:
  // `deckId`: the player's team. Nothing for an exhibition match.
  RTSocket(const PvpMatchingResponse& room, std::optional<int> deckId);

  PvpParticipants Player, Opponent;         // as the room sends them, from `Joined` on
  std::vector<std::string> OpponentChoice;  // from `Selected` on

  void Select(const std::vector<std::string>& characterCds);
  void Ready() override;
  void Action(std::string ping) override;
  void End(const std::vector<std::string>& winners) override;
  void Close() override { _socket.Close(); }

 private:
  void Join();
  void Organize(const SocketEvent& event);
  void Load(const SocketEvent& event);
  void Lose(Loss whom);

  SocketClient _socket;
  std::optional<int> _deckId;
};
