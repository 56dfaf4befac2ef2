#!/usr/bin/env bash
# Plays the demonstrations of tests/play on screens of 4:3, 16:9 and 2:1, where all on their pictures must have
# room: see host/ScreenFit.h.
#
#     tools/sizes.sh PROGRAM FOLDER [DEMONSTRATION ...]
#
# JOBS play at once. The folder keeps pictures and logs, in a folder for each size.
set -euo pipefail
[ $# -ge 2 ] || { sed -n '2,7s/^# \?//p' "$0" >&2; exit 2; }
program=$(realpath "$1")
demos=$(realpath "$(dirname "$0")/../tests/play")
export program demos
mkdir -p "$2"
cd "$2"
shift 2

play() {
    mkdir -p "$1/$2"
    cd "$1/$2"
    env -u DISPLAY -u WAYLAND_DISPLAY ALSOFT_DRIVERS=null LP_NUM_THREADS=0 \
        "$program" --play "$demos/$2.txt" --size "$1" >log.txt 2>&1 && return
    sed "s/^/$1 /" log.txt | grep -v ' Saved '
    return 1
}
export -f play

[ $# -gt 0 ] || set -- $(cd "$demos" && grep -LE "^(monkey|troubles)" -- *.txt | sed 's/\.txt$//')
for size in ${SIZES:-1280x960 1136x640 1280x640}; do printf "$size %s\n" "$@"; done |
    xargs -P "${JOBS:-$(nproc)}" -L1 bash -c 'play "$@"' _
