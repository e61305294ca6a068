#!/usr/bin/env bash
# Refuses includes that point upwards: to a folder that README.md's table names before the file's own one.
cd "$(dirname "$(readlink -f "$0")")/.."
grep -rn --include='*.h' --include='*.cpp' '^#include "[egs]' engine game server |
  awk '
    function place(path) {  # position in the table; what it does not name stands above everything
      if (path ~ /\/show\//) return at["show/"]
      while (path != "" && !(path in at)) sub(/[^\/]*\/?$/, "", path)
      return path == "" ? 0 : at[path]
    }
    FNR == NR {  # a row: "| `game/player/`, `card/` | what they hold |"
      if (!/^\| `/) next
      split($0, cell, "|")
      count = split(cell[2], name, "`")
      top = name[2] ~ /^(game|engine)\// ? substr(name[2], 1, index(name[2], "/")) : ""
      for (i = 2; i <= count; i += 2) at[i == 2 ? name[i] : top name[i]] = ++last
      next
    }
    {
      split($0, part, /[:"]/)
      if (place(part[4]) >= place(part[1])) next
      print part[1] ":" part[2] " includes " part[4] ", which stands above it in README.md: move what it needs there" \
        " further down, or let the caller above do that part."
      failed = 1
    }
    END { exit failed }' README.md -
