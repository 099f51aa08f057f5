#!/usr/bin/env bash
# Names every #include in src/ that points at a layer higher than the file's own.
set -euo pipefail
cd "$(dirname "$0")/../src"

layers='engine core platform metagame data profile battle ui
      app,match,garage,commerce,social,events,tutorial,telemetry client,local_server,room_server'

grep -rnE '^#include "' . | awk -F'[:"]' -v layers="$(echo $layers)" '
  BEGIN {
    for (layer = split(layers, names, " "); layer > 0; --layer)
      for (i = split(names[layer], folders, ","); i > 0; --i) height[folders[i]] = layer
  }
  {
    split($1, from, "/")
    split($4, to, "/")
    if (!(from[2] in height)) problem = "is in no known layer"
    else if (!(to[1] in height) || $4 ~ /\.\./) problem = "must name " $4 " by its path from src/"
    else if (height[to[1]] > height[from[2]]) problem = "includes " $4 " of a higher layer"
    else next
    print "src" substr($1, 2) ":" $2 ": " problem
    failed = 1
  }
  END { exit failed }'
