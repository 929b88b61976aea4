#!/usr/bin/env bash
# commands.sh PROGRAM: the program, ./play and ./test explain themselves, and start nothing when they aren't understood;
# the game ends well.
set -uo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
faults=0

Expect() { # the result, words of the answer, the command...
  local wanted=$1 words=$2 answer result
  shift 2
  answer=$(timeout 100 "$@" 2>&1)
  result=$?
  [[ $result == "$wanted" && $answer == *"$words"* ]] && return
  printf '%s\nends with %s, and says:\n%s\n' "$*" "$result" "$answer"
  faults=1
}

for command in "$1" "$root/play" "$root/test"; do
  Expect 0 "  --" "$command" --help
  Expect 1 "no option \"--nonsense\"" "$command" --nonsense
done
Expect 1 "--open needs a value" "$root/play" --open
Expect 1 "--open needs a value" "$1" --open

# Who closes the terminal ends the game as its own button does, which saves.
data=$(mktemp -d)
HALCYRA_DATA=$data SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy "$1" --open Level_Start_1 >"$data/log" 2>&1 &
for _ in {1..1000}; do
  [[ -s $data/files/hc_db.db ]] && break
  sleep 0.1
done
kill -HUP $!
wait $! || { printf 'After SIGHUP the game ends with %s:\n%s\n' $? "$(tail "$data/log")"; faults=1; }
rm -r "$data"
exit $faults
