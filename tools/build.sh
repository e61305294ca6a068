# Sourced by play, test and bench: installs missing packages, then builds.
set -euo pipefail
top=$(readlink -f "$(dirname "${BASH_SOURCE[0]}")/..")  # resolves links, so that the folder always has the same name
export HOME=${HOME:-$(unset HOME && echo ~)}           # may be unset in a minimal environment

export CCACHE_SLOPPINESS=pch_defines,time_macros  # else ccache ignores sources with a precompiled header
export CCACHE_COMMENTS=1  # a precompiled header only fits headers of the same size, so comments count
in_large_pages=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=67108864  # large pages make the compiler a fifth faster

# alone WHAT COMMAND...: waits while another terminal runs the same, such as ./play for a second player.
alone() {
  (
    flock -n 9 || { echo "Another start is at it already; this one goes on afterwards." && flock 9; } || true
    "${@:2}" 9>&-  # programs that keep running must not hold the lock
  ) 9>"$top/build/$1.lock"
}

# Most names speak for themselves. ipaexfont, vlgothic and the emoji have the characters that the game's own font lacks,
# as players' names may contain any.
needed() {
  local for_tests="clang-format-19 libbenchmark-dev libclang-rt-19-dev libgmock-dev libgtest-dev libmsgpack-cxx-dev"
  [ "${0##*/}" = play ] || for_tests=  # playing needs no test packages
  grep -vxF "${for_tests// /$'\n'}" "$top/tools/packages.txt"
}
install_missing() {
  local missing
  command -v apt-get >/dev/null || return 0
  missing=$(comm -23 <(needed | sort) \
    <(dpkg-query -W -f '${db:Status-Abbrev} ${Package}\n' 2>/dev/null | awk '$1 ~ /^.i$/ { print $2 }' | sort -u))
  [ -n "$missing" ] || return 0
  echo "Installing: $(echo $missing)"
  local root=()
  [ "$(id -u)" = 0 ] || root=(sudo)
  "${root[@]}" apt-get update -qq
  "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

# build KIND TARGET...: KIND is release, debug or sanitize, and the folder below build/. With KEEP=0 it continues after
# errors.
build() {
  case $1 in
    release | debug | sanitize) ;;
    *) echo "KIND is release, debug or sanitize, not $1." >&2 && return 1 ;;  # checked because the folder may be deleted
  esac
  alone "$1" build_now "$@" && return
  command -v apt-get >/dev/null || echo "There is no apt-get here. These packages must be installed, under the names" \
    "that this system has for them:" $(needed) >&2
  return 1
}
build_now() {
  local kind=$1 folder=$top/build/$1
  shift
  # A copied or moved project folder would still build the sources at its old place, and an interrupted first start
  # leaves an incomplete folder. Both begin again.
  if [ ! -e "$folder/build.ninja" ] ||
    ! grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$top" "$folder/CMakeCache.txt" 2>/dev/null; then
    rm -rf "$folder"
    mkdir -p "$folder"
    local compiler
    compiler=$(command -v clang++-19 || echo clang++)  # only Debian's has a version in its name
    cmake -S "$top" -B "$folder" -G Ninja -DCMAKE_CXX_COMPILER="$compiler" -DKIND="$kind" >"$folder.log" 2>&1 ||
      { cat "$folder.log"; return 1; }
  fi
  # A terminal shows one line of progress; a log gets only errors.
  local quiet=--quiet
  if [ -t 1 ]; then
    quiet=
    [ -e "$folder/.ninja_log" ] || echo "Building for the first time: this takes a few minutes, later starts take seconds."
  fi
  GLIBC_TUNABLES=$in_large_pages NINJA_STATUS="%p, %es: " ninja -C "$folder" $quiet ${KEEP:+-k} ${KEEP:-} "$@"
}

if [ -d "$top/build" ] && [ ! -w "$top/build" ]; then
  build() { echo "Nothing can be written to $top/build, so what was built there before is used." >&2; }
else
  mkdir -p "$top/build"
  alone packages install_missing
fi
