#!/bin/bash
# Fails with file and line where a name at file level stands in two sources of a floor. They build
# together or not as the batches happen to fall, so the next change to a third file could break them.
set -euo pipefail
ctags --languages=C++ --kinds-C++=dfgstvu --fields=+KsSn --sort=no -f - -R src tests tools benchmarks |
    perl -F'\t' -lane '
    next unless $F[1] =~ /\.cpp$/;
    my ($name, $file, $line, $kind, @fields) = @F;
    my %field = map { /^(\w+):(.*)/ ? ($1, $2) : () } @fields;
    next if grep { /^(class|struct|union|function|enum|macro):/ } @fields or $name =~ /^(__anon|TEST|main$)/;
    (my $scope = $field{namespace} // "") =~ s/(::)?__anon\w+//g;
    my ($floor) = $file =~ m{^((?:src|tests|tools|benchmarks)(?:/[a-z]+(?=/))?(?:/world(?=/))?)};
    my $signature = $field{signature} // "";
    $signature =~ s/\s*=[^,)]*//g;                       # defaults
    $signature =~ s/(?<=[\s&*])\w+(?=[,)])//g;           # names of the parameters
    $signature =~ s/\s+//g;
    my $key = join "|", $floor, $scope, $name, $signature;
    next if $line =~ /using \w+ =/ and ($alias{$key} //= $line) eq $line; # the same type
    if ($known{$key} and $known{$key} !~ /^\Q$file\E:/) {
        print "$file:$field{line}: error: $name stands in $known{$key}, too";
        $bad = 1;
    }
    $known{$key} //= "$file:$field{line}";
    END { exit $bad // 0 }'
