// Who makes a call to the server. It decides what follows when the call fails (game/net/outcome.h).
#pragma once

enum class Caller {
  Player,      // a failure opens a dialog
  MustArrive,  // the same for something won or written: after a fault of the server, too, the player can try again
  Game,        // the game by itself, in the queue of calls; nothing is shown
  Background   // the same beside the queue, with a short timeout; it never logs in
};

// Whether the player waits for the answer. Only then does a failure open a dialog.
constexpr bool IsByPlayer(Caller by) { return by == Caller::Player || by == Caller::MustArrive; }
