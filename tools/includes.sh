#!/bin/bash
# Fails with file and line where an include climbs to a higher floor. CMakeLists.txt orders them.
set -euo pipefail
floors=$(sed -n 's/^set(FLOORS \(.*\))$/\1/p' CMakeLists.txt)
grep -rnE '^\s*#\s*include\s*"' src --include='*.h' --include='*.cpp' | awk -v floors="$floors" '
    BEGIN {
        count = split(floors, names, " ")
        for (i = 1; i <= count; i++)
            level[names[i]] = i
        level["battle"] = level["modules"] # neighbours
    }
    {
        split($0, place, ":")
        split(place[1], from, "/")
        included = $0
        sub(/^[^"<]*["<](\.\.?\/)*/, "", included)
        split(included, to, "/")
        if (from[2] in level && to[1] in level && level[to[1]] > level[from[2]]) {
            print place[1] ":" place[2] ": error: " from[2] "/ may not include " to[1] "/"
            bad = 1
        }
    }
    END { exit bad }'
