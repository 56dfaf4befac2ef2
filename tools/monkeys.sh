#!/usr/bin/env bash
# Lets many monkeys play side by side against a server with troubles, and sums up what they did and found.
#
#     tools/monkeys.sh PROGRAM FOLDER FIRST_SEED LAST_SEED
#
# Each seed plays ROUNDS rounds of MOVES moves, with the judge after each, in a folder of its own that keeps
# its script, and its log if it fails; with TOBBINMOOR_SEED set to the seed, the script goes the same way again.
# JOBS play at once; PERCENT of the requests meet a trouble. Seeds that have played in the folder before are
# only counted, and a failed one counts up to its last good round.
# With DEMOS=1 a monkey takes over in the middle of a script of tests/play, where chance seldom leads.
set -euo pipefail
[ $# = 4 ] || { sed -n '2,10s/^# \?//p' "$0" >&2; exit 2; }
program=$(realpath "$1")
demos=$(realpath "$(dirname "$0")/../tests/play")
export program demos DEMOS=${DEMOS:-} ROUNDS=${ROUNDS:-10} MOVES=${MOVES:-100} PERCENT=${PERCENT:-10}
mkdir -p "$2"
cd "$2"

fresh_farm() {
    local seed=$1 farms=(grown new grown returning)
    local events=(none calendar,notices calendar notices,SHOP_PACKAGE,SHOP_DIAMOND_TICKET_PACKAGE,SHOP_STEP_UP_PACKAGE
        BINGO_MISSION,SECRET_SHOP,LIMITED_SHOP,GACHA_ITEM_MIX
        EVENT_BUILDING,BINGO_MISSION,USER_CURRENCY_PUZZLE,USER_CURRENCY_ORDER,MYSTERY_PAY_OBJECT GACHA_CHOICE,GACHA_STEP_UP,ORDER_COUNT
        ORDER_EVERY_COUNT,RANKING_ORDER_MASS,COMPOSE,BATTLE_COMBAT,BATTLE_RANKING
        LOGIN,COMEBACK_LOGIN_BONUS,USER_CURRENCY_LOGIN,WELCOME_MISSION,REVIEW,COUPON_OFFLINE,FRIEND_INVITE)
    ((seed % 5 == 0)) || echo "provider Google"
    ((seed % 7 != 0)) || echo "language ko"
    echo "events ${events[seed % ${#events[@]}]}"
    echo "farm ${farms[seed % 4]}"
}

# Up to one of its taps.
half_demo() {
    local seed=$1 files taps
    mapfile -t files < <(grep -l '^tap' "$demos"/*.txt | xargs grep -l '^farm' |
        xargs grep -LE '^(monkey|launch|refuse|expect-fault)')
    local file=${files[seed % ${#files[@]}]}
    mapfile -t taps < <(grep -n '^tap' "$file" | cut -d: -f1)
    head -n "${taps[seed * 7919 / ${#files[@]} % ${#taps[@]}]}" "$file" | grep -vE '^(picture|expect|#|$)'
}

script() {
    local seed=$1 round
    if [ -n "$DEMOS" ]; then half_demo "$seed"; else fresh_farm "$seed"; fi
    echo "troubles $seed $PERCENT"
    for ((round = 0; round < ROUNDS; ++round)); do
        printf 'monkey %d %d\njudge\ntally tally.txt\n' $((seed * 100 + round)) "$MOVES"
    done
}

play() {
    mkdir "$1" 2>/dev/null && cd "$1" || return 0
    local size=284x160
    [ -z "$DEMOS" ] || size=1136x640 # the door of the house is shut on small screens
    script "$1" >monkey.txt
    if env -u DISPLAY -u WAYLAND_DISPLAY ALSOFT_DRIVERS=null LP_NUM_THREADS=0 TOBBINMOOR_SEED="$1" \
        "$program" --play monkey.txt --size "$size" --log >log.txt 2>&1; then
        rm log.txt
    else
        echo "Seed $1 ends with status $?: $(grep -a -m1 -A2 '^monkey, line' log.txt || tail -n3 log.txt)" | tee failed.txt
    fi
}

export -f fresh_farm half_demo script play
seq "$3" "$4" | xargs -r -P "${JOBS:-$(nproc)}" -I{} bash -c 'play {}'

shopt -s nullglob
failed=(*/failed.txt)
cat /dev/null */tally.txt | awk '{ sum[$1 " " $2] += $3 } END { for (name in sum) print name, sum[name] }' | sort |
    awk '{ heading = $3 == 0 ? "never" : $1; line[heading] = line[heading] " " $2 ($3 == 0 ? "" : "=" $3) }
         END { split("played trouble action never", order); for (i = 1; i <= 4; ++i) print order[i] ":" line[order[i]] }'
echo "failed: ${failed[*]%/*}"
[ ${#failed[@]} = 0 ]
