#!/bin/bash
# Prints the Chinese texts of the code, the templates and the tables that a language still lacks:
#     tools/texts.sh 英语
# Their translations go into content/Data/lang/英语.csv, after a tab.
set -euo pipefail
cd "$(dirname "$0")/.."
export LC_ALL=C.UTF-8
# A long text of the code stands in several literals.
find src/{resources,config,net,app,ui,battle,modules,panels} content/{Kit,Panels,Tovu,Tables} -type f \
    -regex '.*\.\(h\|cpp\|object\|json\)' -print0 |
    xargs -0 perl -0777 -pe 's/"\s*\n\s*"//g' |
    grep -oP '"([^"\\]|\\.)*"' |
    grep -P '\p{Han}' | sed 's/^"//; s/"$//' | awk '!seen[$0]++' |
    grep -vxFf <(cut -f1 "content/Data/lang/$1.csv")
