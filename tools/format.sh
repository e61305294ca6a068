#!/usr/bin/env bash
# Formats all sources with .clang-format. `tools/format.sh --dry-run -Werror` only lists the differences. Needs
# clang-format 19, as other versions break lines differently.
cd "$(dirname "$(readlink -f "$0")")/.."
find benchmarks engine game server tests tools -name '*.h' -print0 -o -name '*.cpp' -print0 |
  xargs -0 -P "$(nproc)" -n 50 clang-format-19 "${@:--i}"
