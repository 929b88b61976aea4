#!/usr/bin/env bash
# Compiles through the compiler cache. A precompiled header of another folder can't be used, so the cache never hands
# one out; it knows them by a checksum of their text, which is the same in every folder.
header=
preprocess=()
for argument; do
  case $argument in
    *.gch) header=$argument ;;
    -o | -c) ;;
    *) preprocess+=("$argument") ;;
  esac
done
[ -n "$header" ] || exec ccache "$@"
rm -f "$header" # else its path would stand in for its text
sum=$("${preprocess[@]}" -E -P -MF /dev/null | sha256sum)
"$@" && echo "$sum" >"$header.sum"
