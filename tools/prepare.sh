# Sourced by ./check, ./play and ./bench: installs the Debian packages that are missing and lets
# the compiler remember its results.

say() { printf '\n== %s\n' "$*"; }

# Runs a command whose output only counts where somebody watches.
watched() { if [ -t 1 ]; then "$@"; else "$@" >/dev/null; fi; }

installMissing() {
    local missing sudo=
    missing=$(LC_ALL=C comm -23 <(LC_ALL=C sort -u packages.txt) \
        <(dpkg-query -Wf '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' |
            LC_ALL=C sort -u))
    [ -n "$missing" ] || return 0
    say "installing missing packages:" $missing # before sudo asks for a password
    [ "$EUID" = 0 ] || sudo=sudo
    if ! $sudo true 2>/dev/null; then
        say "only root can do that: apt-get install" $missing >&2
        exit 1
    fi
    local apt="$sudo env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=300"
    $apt -qq update
    watched $apt -qq -o Dpkg::Use-Pty=0 --no-install-recommends -y install $missing
}

# Builds targets (all without one) of a preset; only errors are printed where nobody watches.
build() {
    local preset=$1 cache=build/$1/CMakeCache.txt fresh=
    shift
    if [ -f "$cache" ] && ! [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:.*=//p' "$cache")" -ef . ]; then
        fresh=--fresh # this folder was moved or copied
    fi
    cmake $fresh --preset "$preset" >/dev/null
    cmake --build "build/$preset" ${1:+--target "$@"} -- -j "$(workers)" $ninjaQuiet
}

# As many as there are cores, and 2 GB of memory for each.
workers() {
    local cores memory
    cores=$(nproc)
    memory=$(awk '/^MemAvailable/ {print int($2 / 2000000)}' /proc/meminfo)
    echo $((memory < 1 ? 1 : memory < cores ? memory : cores))
}

exec </dev/null
ninjaQuiet=
[ -t 1 ] || ninjaQuiet=--quiet
installMissing

export CMAKE_CXX_COMPILER_LAUNCHER=${CMAKE_CXX_COMPILER_LAUNCHER-ccache}
export CCACHE_BASEDIR=${CCACHE_BASEDIR-$PWD} CCACHE_NOHASHDIR=1
export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
