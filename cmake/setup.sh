# For ./play and ./test: installs what is missing and builds.

# Memory in large pages: the compiler needs a sixth less time, a game half of it to start.
export GLIBC_TUNABLES=glibc.malloc.hugetlb=1

say() { printf '%s\n' "$*" >&2; }

is_installed() { [ "$(dpkg-query -W -f '${db:Status-Status}' "$1" 2>/dev/null)" = installed ]; }

install_packages() { # [LIST]
  command -v dpkg-query >/dev/null || return 0 # elsewhere CMake says what is missing
  packages=$(cat "${1:-cmake/packages.txt}")
  # All at once is one quick look; only if it finds a gap each is asked for.
  found=$(dpkg-query -W -f '${db:Status-Status}\n' $packages 2>/dev/null | grep -cx installed)
  [ "$found" -ge "$(echo "$packages" | wc -w)" ] && return 0
  missing=
  for package in $packages; do
    is_installed "$package" || missing="$missing $package"
  done
  say "Installing what the game is built with, which may take a few minutes:$missing"
  root=
  [ "$(id -u)" = 0 ] || root=sudo
  $root apt-get -o DPkg::Lock::Timeout=600 update -qq &&
    $root env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=600 -o Dpkg::Use-Pty=0 \
      install -qqy --no-install-recommends $missing >/dev/null && return
  say "They couldn't be installed. Whoever may do that on this machine runs: apt-get install$missing"
  return 1
}

# Tells CMake which sources somebody works on: a few changed ones. More are another state, in which nobody has yet.
list_edited() { # FOLDER TARGET
  [ -f "$1/built-$2" ] || return 0
  edited=$(find src tests -name '*.cpp' -newer "$1/built-$2")
  [ -n "$edited" ] || return 0
  if [ "$(echo "$edited" | wc -l)" -gt 8 ]; then
    : >"$1/edited.txt"
  else
    echo "$edited" | grep -vxFf "$1/edited.txt" >>"$1/edited.txt" || true
  fi
}

# build PRESET TARGET; JOBS=3 ./play leaves the machine to others too
build() {
  is_built "$1" "$2" && return
  mkdir -p build && (
    flock -n 9 || { say "Waiting for another build" && flock 9; }
    is_built "$1" "$2" || build_alone "$1" "$2"
  ) 9>"build/$1.lock"
}

# Nothing is newer than the last good build: nothing to ask the build tools.
is_built() { # PRESET TARGET
  is_here "$1" && [ -f "build/$1/built-$2" ] &&
    [ -z "$(find src tests tools cmake CMakeLists.txt CMakePresets.json -newer "build/$1/built-$2" -print -quit)" ]
}

# CMake knows everything by its full path, so what it prepared before the checkout was moved or copied is of no use.
is_here() { grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "build/$1/CMakeCache.txt"; } # PRESET

build_alone() { # PRESET TARGET
  folder=build/$1
  is_here "$1" || rm -rf "$folder"
  mkdir -p "$folder" && list_edited "$folder" "$2" && touch "$folder/building-$2" || return 1
  if [ ! -f "$folder/build.ninja" ]; then
    say "Preparing $folder"
    cmake --preset "$1" >/dev/null || return 1
  fi
  say "Building the $1 version; the first time takes a few minutes"
  export CCACHE_DEPEND=1 # what isn't there yet is read once, not twice
  (cd "$folder" && ninja ${JOBS:+-j "$JOBS"} "$2") >&2 && mv "$folder/building-$2" "$folder/built-$2"
}
