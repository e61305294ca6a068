// Who makes a call to the server. It decides what follows when the call fails (game/net/outcome.h).
#pragma once

enum class Caller {
  Player,      // reads of a failure
  MustArrive,  // the player, with something won or written: a server in trouble is asked again
  Game,        // by itself, in its turn; nothing is shown
  Background   // the same beside the other calls, with a short timeout; it never signs in
};

// Whether the player waits for the answer. Only then does a failure open a dialog.
constexpr bool IsByPlayer(Caller by) { return by == Caller::Player || by == Caller::MustArrive; }
