# Sourced by ./check, ./play and ./bench: installs the Debian packages that are missing and lets
# the compiler remember its results.

say() { printf '\n== %s\n' "$*"; }

installMissing() {
    local missing sudo=
    missing=$(LC_ALL=C comm -23 <(LC_ALL=C sort -u packages.txt) \
        <(dpkg-query -Wf '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' |
            LC_ALL=C sort -u))
    [ -n "$missing" ] || return 0
    [ "$EUID" = 0 ] || sudo=sudo
    say "installing" $missing
    local apt="$sudo env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=300"
    $apt -qq update
    $apt -qq -o Dpkg::Use-Pty=0 --no-install-recommends -y install $missing >"$progress"
}

# Builds TARGET (all without one) of PRESET; only errors are printed where nobody watches.
build() {
    cmake --preset "$1" >/dev/null
    cmake --build "build/$1" ${2:+--target "$2"} -- $ninjaQuiet
}

exec </dev/null
progress=/dev/stdout ninjaQuiet=
[ -t 1 ] || progress=/dev/null ninjaQuiet=--quiet
installMissing

export CMAKE_CXX_COMPILER_LAUNCHER=${CMAKE_CXX_COMPILER_LAUNCHER-ccache}
export CCACHE_BASEDIR=${CCACHE_BASEDIR-$PWD} CCACHE_NOHASHDIR=1
export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
