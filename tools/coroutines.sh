#!/bin/bash
# Fails with file and line where a lambda in a co_await captures by value: g++ 12 destroys such a
# capture twice. Capture by reference; what a routine names lives as long as it waits.
set -euo pipefail
find src tests -name '*.cpp' -o -name '*.h' | xargs perl -0777 -ne '
    while (/\bco_await\b[^;]*?[(,\s]\[(?!&\]|&\w+\]|\]|this\])/g) {
        my $line = 1 + (substr($_, 0, $-[0]) =~ tr/\n//);
        print "$ARGV:$line: error: a lambda in a co_await captures by value\n";
        $bad = 1;
    }
    END { exit $bad // 0 }'
