#!/usr/bin/env bash
# Compiles through the compiler cache. A precompiled header of another folder can't be used, so the cache never hands
# one out; it knows them by a checksum of their text, which is the same in every folder.
header=
preprocess=()
previous=
for argument; do
  case $previous in
    -o) [[ $argument != *.[gp]ch ]] || header=$argument ;;
    -MT | -MF) ;;
    *) case $argument in
      -o | -c | -MD | -MT | -MF) ;;
      *) preprocess+=("$argument") ;;
    esac ;;
  esac
  previous=$argument
done
[ -n "$header" ] || exec ccache "$@"
rm -f "$header" # else its path would stand in for its text
sum=$("${preprocess[@]}" -E -P | sha256sum)
"$@" && echo "$sum" >"$header.sum"
