#!/bin/bash
# make_once.sh MAKER FOLDER SOURCES...: fills the folder with sounds or movies. As this takes a minute, the results are
# shared with other work trees that have the same sources and the same art.
set -euo pipefail
top=${0%/tools/*} maker=$1 folder=$2
shift 2
all=${XDG_CACHE_HOME:-$HOME/.cache}/hoshikage-media/${maker##*/}
made=$all/$(cat "$@" "$top"/tools/media_writer.cpp "$top"/game/art/*.{h,cpp} | sha1sum | cut -c-16)
if [ ! -d "$made" ]; then
  mkdir -p "$all"
  new=$(mktemp -d "$all/new.XXXX")
  "$maker" "$top/content/sound" "$new"
  mv -T "$new" "$made" 2>/dev/null || rm -r "$new"  # another work tree has finished first
  ls -dt "$all"/* | tail -n +4 | xargs -r -d '\n' rm -r
fi
touch "$made"
mkdir -p "$folder"
cp -r "$made/." "$folder"
