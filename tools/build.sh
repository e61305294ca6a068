# Sourced by play, test and bench: installs what is missing, then builds.
set -euo pipefail
top=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

export CCACHE_SLOPPINESS=pch_defines,time_macros  # else it leaves out whoever uses a precompiled header
in_large_pages=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=67108864  # the compiler needs a fifth less time with them

# alone WHAT COMMAND...: not while another start does the same, as that of a second player in the next terminal.
alone() {
  (
    flock -n 9 || { echo "Another start is at it already; this one goes on afterwards." && flock 9; } || true
    "${@:2}" 9>&-  # what it leaves running holds nobody up
  ) 9>"$top/build/$1.lock"
}

# Most say themselves what they are for. Letters that the game's own font lacks come from ipaexfont, vlgothic and the
# emoji: names hold rare ones.
install_missing() {
  local missing for_tests="clang-format-19 libbenchmark-dev libclang-rt-19-dev libgmock-dev libgtest-dev libmsgpack-cxx-dev"
  [ "${0##*/}" = play ] || for_tests=  # whoever only plays does without these
  missing=$(comm -23 <(grep -vxF "${for_tests// /$'\n'}" "$top/tools/packages.txt" | sort) \
    <(dpkg-query -W -f '${db:Status-Abbrev} ${Package}\n' 2>/dev/null | awk '$1 == "ii" { print $2 }' | sort -u))
  [ -n "$missing" ] || return 0
  echo "Installing: $(echo $missing)"
  local root=()
  [ "$(id -u)" = 0 ] || root=(sudo)
  "${root[@]}" apt-get update -qq
  "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

# build KIND TARGET...: KIND is release, debug or sanitize, and names the folder below build/. With KEEP=0 it goes on after
# an error, to show them all.
build() { alone "$1" build_now "$@"; }
build_now() {
  local kind=$1 folder=$top/build/$1
  shift
  # A project folder that was copied or moved would go on building the sources of its old place. And whoever was
  # interrupted before there was anything to build by begins again.
  if [ ! -e "$folder/build.ninja" ] ||
    ! grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$top" "$folder/CMakeCache.txt" 2>/dev/null; then
    rm -rf "$folder"
    mkdir -p "$folder"
    cmake -S "$top" -B "$folder" -G Ninja -DCMAKE_CXX_COMPILER=clang++-19 -DKIND="$kind" >"$folder.log" 2>&1 ||
      { cat "$folder.log"; return 1; }
  fi
  # Whoever looks on sees one line that counts; a log gets only what fails.
  local quiet=--quiet
  if [ -t 1 ]; then
    quiet=
    [ -e "$folder/.ninja_log" ] || echo "Building for the first time: this takes a few minutes, later starts take seconds."
  fi
  GLIBC_TUNABLES=$in_large_pages NINJA_STATUS="%p, %es: " ninja -C "$folder" $quiet ${KEEP:+-k} ${KEEP:-} "$@"
}

mkdir -p "$top/build"
alone packages install_missing
