#!/bin/bash
# Draws the pictures of art/ to the same places in content/, or only those that are named.
# The results are committed: nobody needs this to build.
set -euo pipefail
cd "$(dirname "$0")/.."
command -v rsvg-convert >/dev/null || { echo "this needs the package librsvg2-bin" >&2; exit 1; }
find "${@:-art}" -name '*.svg' | while read -r drawing; do
    picture=content/${drawing#art/}
    mkdir -p "$(dirname "$picture")"
    rsvg-convert "$drawing" -o "${picture%.svg}.png"
done
