#!/bin/sh
# Compiles headers ahead and writes a sum of their texts and definitions beside the result. ccache goes by that sum, so
# that checkouts share what they compile with these headers, though each has a result of its own.
"$@" || exit
for word in "$@"; do
  case $word in
  -D*) definitions="$definitions $word" ;;
  *.pch.d) { echo "$definitions"; sed 's/^[^ ]*://; s/\\$//' "$word" | xargs cat; } | sha256sum >"${word%.d}.sum" ;;
  esac
done
