#!/usr/bin/env bash
# Plays the demonstrations of tests/play once for each of their deeds, which the server then refuses there where
# it is really done, and sums up the faults that come of it: see "refuse ACTION COUNT" in host/PlayScript.h.
#
#     tools/refusals.sh PROGRAM FOLDER [DEMONSTRATION ...]
#
# JOBS play at once. The folder keeps the script and the log of each fault.
set -euo pipefail
[ $# -ge 2 ] || { sed -n '2,7s/^# \?//p' "$0" >&2; exit 2; }
program=$(realpath "$1")
demos=$(realpath "$(dirname "$0")/../tests/play")
export program demos
mkdir -p "$2"
cd "$2"
shift 2

play() {
    env -u DISPLAY -u WAYLAND_DISPLAY ALSOFT_DRIVERS=null LP_NUM_THREADS=0 "$program" --play "$1.txt" --log >"$1.log" 2>&1
}

# A line for each thing that is done in a demonstration. Who he is and what he has asked are no deeds.
deeds_of() {
    mkdir -p "$1"
    cd "$1"
    { grep -v '^picture' "$demos/$1.txt"; echo "tally tally"; } >whole.txt
    play whole || echo "$1 fails by itself." >&2
    awk '$1 == "action" && $2 !~ /_get$|^login|_account(_check)?$|^user_(push_device|tutorial_state)_set$|^verify_auth$|^check_play_start$/ {
             for (i = 1; i <= $3; ++i) print demo, $2, i }' demo="$1" tally
}

refuse() {
    cd "$1"
    local name=$2-$3
    { echo "refuse $2 $3"; grep -v '^picture' "$demos/$1.txt"; } >"$name.txt"
    if play "$name"; then
        rm "$name".*
    else
        echo "$2, $1 $3: $(grep -a -A20 "^$name, line" "$name.log" | sed -n '/^The screen then/q; 2,$p' | grep -v 'The last actions' | head -n3 | tr -s '\n ' ' ')" | tee "$name.fault"
    fi
}
export -f play deeds_of refuse

[ $# -gt 0 ] || set -- $(cd "$demos" && grep -LE '^(monkey|troubles)' ./*.txt | sed 's/.*\///; s/\.txt$//')
rm -rf "${@/%//}"
printf '%s\n' "$@" | xargs -P "${JOBS:-$(nproc)}" -I{} bash -c 'deeds_of {}' >deeds.txt
shuf --random-source=<(yes) deeds.txt | xargs -P "${JOBS:-$(nproc)}" -L1 bash -c 'refuse "$@"' _ >faults.txt
sort faults.txt
echo "$(wc -l <deeds.txt) deeds refused, $(wc -l <faults.txt) with faults"
[ ! -s faults.txt ]
