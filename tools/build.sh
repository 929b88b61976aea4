# Shared by ./play and ./test: installs what is missing, then builds. Source it.

root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

Fail() {
  printf '\n%s: %s\n' "$(basename "$0")" "$1" >&2
  exit 1
}

# Shows apt's own progress as one changing line; without a terminal, one line for each package.
ShowInstallProgress() {
  local kind package percent text
  while IFS=: read -r kind package percent text; do
    if [ -t 1 ]; then
      printf '\r\033[K%3.0f %%  %s' "$percent" "$text"
    elif [[ $text == Installed* ]]; then
      echo "$text"
    fi
  done
  [ ! -t 1 ] || printf '\r\033[K'
}

# InstallPackages [further list...]
InstallPackages() {
  local wanted missing asRoot=() log
  mapfile -t wanted < <(grep -hv '^\s*\(#\|$\)' "$root/tools/packages.txt" "$@")
  if ! command -v dpkg-query >/dev/null || ! command -v apt-get >/dev/null; then
    echo "This isn't Debian, so nothing is installed. Needed are the equivalents of: ${wanted[*]}"
    return
  fi
  mapfile -t missing < <(comm -23 <(printf '%s\n' "${wanted[@]}" | sort) \
    <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u))
  [ ${#missing[@]} -gt 0 ] || return 0

  echo "Installing ${#missing[@]} Debian packages: ${missing[*]}"
  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null ||
      Fail "installing packages needs root rights. As root: apt-get install ${missing[*]}"
    sudo -v || Fail "installing packages needs root rights, and sudo refused them. As root: apt-get install ${missing[*]}"
    asRoot=(sudo)
  fi
  log=$(mktemp)
  export DEBIAN_FRONTEND=noninteractive
  "${asRoot[@]}" apt-get update >"$log" 2>&1 ||
    Fail "the package lists can't be updated: $(grep -m1 '^E:' "$log" || tail -n 1 "$log")"
  # Fails with apt-get, not with the loop that shows its progress (pipefail).
  "${asRoot[@]}" sh -c 'exec apt-get install -y --no-install-recommends -o APT::Status-Fd=3 "$@" 3>&1 >"$0" 2>&1' \
    "$log" "${missing[@]}" | ShowInstallProgress ||
    Fail "the packages can't be installed: $(grep -m1 '^E:' "$log" || tail -n 1 "$log") (all of it: $log)"
  rm -f "$log"
}

# Build FOLDER TARGET [cmake option...]
# From nothing, ten sources are compiled at once, which is three times as fast. Who changes sources daily switches to
# single ones: cmake build -DCMAKE_UNITY_BUILD=OFF
Build() {
  local folder=$1 target=$2 log
  shift 2
  mkdir -p "$folder"
  # The whole project was moved or copied: what it had built knows the former place.
  if [ -f "$folder/CMakeCache.txt" ] && ! grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$root" "$folder/CMakeCache.txt"; then
    rm -rf "$folder/CMakeCache.txt" "$folder/CMakeFiles"
  fi
  [ -f "$folder/CMakeCache.txt" ] || set -- -DCMAKE_UNITY_BUILD=ON "$@"
  log=$folder/configure.log
  echo "Building in ${folder#"$root"/}"
  cmake -S "$root" -B "$folder" -G Ninja "$@" >"$log" 2>&1 ||
    Fail "the build can't be configured: $(grep -m1 -A3 'CMake Error' "$log" | tr -s ' \n' ' ') (all of it: $log)"
  cmake --build "$folder" --target "$target" || Fail "the build failed, see above"
}
