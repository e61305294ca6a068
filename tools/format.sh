#!/usr/bin/env bash
# Gives all sources the form that .clang-format describes. `tools/format.sh --dry-run -Werror` only names who lacks it.
# Other versions of clang-format break lines elsewhere.
cd "$(dirname "$(readlink -f "$0")")/.."
find benchmarks engine game server tests tools -name '*.h' -print0 -o -name '*.cpp' -print0 |
  xargs -0 -P "$(nproc)" -n 50 clang-format-19 "${@:--i}"
