#!/usr/bin/env bash
# Plays the demonstrations of tests/play on screens of 4:3 and 2:1, where all on their pictures must have room
# as well: see host/ScreenFit.h.
#
#     tools/sizes.sh PROGRAM FOLDER [DEMONSTRATION ...]
#
# JOBS play at once. With SHARE=4, only four are drawn; TOBBINMOOR_SEED decides on them. SPEAK=ja plays them in
# Japanese, SIZES="1136x640" on other screens. The folder keeps the pictures and the logs, in a folder for each
# size.
set -euo pipefail
[ $# -ge 2 ] || { sed -n '2,9s/^# \?//p' "$0" >&2; exit 2; }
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
        "$program" --play "$demos/$2.txt" --size "$1" --lang "${SPEAK:-en}" >log.txt 2>&1 && return
    grep -v '^Saved ' log.txt | sed "s/^/$1 /"
    return 1
}
export -f play

[ $# -gt 0 ] || set -- $(cd "$demos" && grep -LE '^(monkey|troubles)' -- *.txt | sed 's/\.txt$//')
for size in ${SIZES:-1280x960 1280x640}; do printf "$size %s\n" "$@"; done |
    shuf -n "${SHARE:-1000}" --random-source=<(yes "${TOBBINMOOR_SEED:-1}") |
    xargs -P "${JOBS:-$(nproc)}" -L1 bash -c 'play "$@"' _
