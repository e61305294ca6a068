#include <iostream>

#include "game/flow/start.h"

int main(int count, char** arguments) {
  try {
    return Play(ReadOptions(count, arguments));
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
