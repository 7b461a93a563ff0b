#!/bin/bash
# Sources are compiled in batches, where one may live on the includes of another. This looks at each
# by itself. `tools/alone.sh src/net` does so for one folder.
set -euo pipefail
cd "$(dirname "$0")/.."
source tools/prepare.sh
cmake --preset release -B build/alone -DALONE=ON >/dev/null
build_one() { # as a batch does, but without its result
    eval "${1/#*ccache /} -fsyntax-only" || { echo "$1" | grep -o '[^ ]*$'; exit 1; }
}
export -f build_one
cmake --build build/alone --target std_headers -- $ninjaQuiet
grep '^  "command": ".*'"${1-}" build/alone/compile_commands.json |
    sed 's/^  "command": "//; s/",$//; s/\\\(["\\]\)/\1/g; s/ -o [^ ]*//' |
    xargs -d '\n' -P "$(workers)" -I{} bash -c 'build_one "$1"' - {}
