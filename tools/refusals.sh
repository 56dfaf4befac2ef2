#!/usr/bin/env bash
# Plays each demonstration of tests/play once for every thing that is done in it, which the server then refuses,
# and sums up the faults that come of it: see "refuse ACTION COUNT" in host/PlayScript.h.
#
#     tools/refusals.sh PROGRAM FOLDER [DEMONSTRATION ...]
#
# JOBS play at once. With SHARE=6, only six deeds are drawn, of one demonstration; TOBBINMOOR_SEED decides on them.
# The folder keeps the script and the log of each fault.
set -euo pipefail
[ $# -ge 2 ] || { sed -n '2,8s/^# \?//p' "$0" >&2; exit 2; }
program=$(realpath "$1")
demos=$(realpath "$(dirname "$0")/../tests/play")
jobs=${JOBS:-$(nproc)}
export program demos
mkdir -p "$2"
cd "$2"
shift 2

play() {
    env -u DISPLAY -u WAYLAND_DISPLAY ALSOFT_DRIVERS=null LP_NUM_THREADS=0 "$program" --play "$1.txt" --log >"$1.log" 2>&1
}

# A line for each. What the game notes, asks or does by itself at its start is no deed.
deeds_of() {
    mkdir "$1"
    cd "$1"
    { grep -v '^picture' "$demos/$1.txt"; echo "tally tally"; } >whole.txt
    play whole || { echo "$1 fails by itself." >&2; touch tally; }
    awk -v demo="$1" '
        $1 == "action" && $2 !~ /_get$|^login|_account(_check)?$|^user_(push_device|tutorial_state)_set$/ &&
        $2 !~ /^(verify_auth|check_play_start|user_event_reward_check_by_type)$/ {
            for (i = 1; i <= $3; ++i) print demo, $2, i
        }' tally
}

refuse() {
    cd "$1"
    local name=$2-$3
    { echo "refuse $2 $3"; grep -v '^picture' "$demos/$1.txt"; } >"$name.txt"
    if play "$name"; then
        rm "$name".*
    else
        echo "$2 ($1 $3):$(sed -n "/^$name, line/,/^The screen then/{//d; /The last actions/d; p}" "$name.log" | head -n 3 | tr -s '\n ' ' ')"
    fi
}
export -f play deeds_of refuse

draw() {
    awk -v seed="${TOBBINMOOR_SEED:-1}" 'BEGIN { srand(seed) } { print rand(), $0 }' | sort -n | cut -d' ' -f2- | head -n "${1:--0}"
}

[ $# -gt 0 ] || set -- $(cd "$demos" && grep -LE '^(monkey|troubles)' -- *.txt | sed 's/\.txt$//' | draw ${SHARE:+1})
rm -rf -- "$@"
printf '%s\n' "$@" | xargs -P "$jobs" -I{} bash -c 'deeds_of {}' | sort | draw ${SHARE:-} >deeds.txt
xargs -P "$jobs" -L1 bash -c 'refuse "$@"' _ <deeds.txt >faults.txt
sort faults.txt
echo "$(wc -l <deeds.txt) deeds refused, $(wc -l <faults.txt) with faults"
[ ! -s faults.txt ]
