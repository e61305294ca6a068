// The players' letters to the operators, the oldest first.
#pragma once
#include "server/world.h"

struct Letter {
  RECORD((std::string, Date, "date"), (std::string, Subject, "subject"), (std::string, Address, "address"),
         (std::string, Text, "text"))
};
inline constexpr Kind<Letter> Letters{"letter"};
