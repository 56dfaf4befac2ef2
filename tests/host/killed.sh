#!/usr/bin/env bash
# The game's process is killed during a harvest, and starts again from its disk: killed.sh PROGRAM
# The newcomer has 12 wheat and 120 experience; each of his three ripe fields gives 2 and 1.
set -euo pipefail
program=$1
folder=$(mktemp -d)
game=
trap '[ -z "$game" ] || kill -KILL "$game"; rm -rf "$folder"' EXIT
cd "$folder"
fail() {
    echo "$moment: $1" >&2
    exit 1
}
play=("$program" --farm settled --size 568x320 --play script.txt --data)

swipe='tap object:field#1
wait 0.8
press harvest_icon
move object:field#1 0.2
move object:field#3 0.3'

# Nobody reads this pipe: the game stands still at the line that writes to it.
mkfifo pipe
freeze='tree pipe'

# killAt MOMENT WHAT-LEADS-TO-IT WHAT-THE-GAME-GOES-ON-WITH
killAt() {
    moment=$1
    printf '%s\n' farm 'wait 3' "$swipe" "$2" "tree $moment.txt" "$3" >script.txt
    "${play[@]}" "$moment" &
    game=$!
    until [ -f "$moment.txt" ]; do
        kill -0 "$game" || fail "It has ended by itself."
        sleep 0.01
    done
    kill -KILL "$game"
    wait "$game" 2>/dev/null || true
    game=
}

# After these lines, the three fields have given their crop exactly once.
expectOneHarvest() {
    printf '%s\n' farm 'wait 3' "$@" 'tap icon_level' 'expect exp "123/290"' \
        'tap object:field#3' 'wait 0.8' 'expect icon1 "18"' judge >script.txt
    "${play[@]}" "$moment" || fail "The harvest is lost or doubled."
}

killAt swiping '' "$freeze"
expectOneHarvest "$swipe" release 'wait 3'

killAt confirmed $'release\nsettle' "$freeze"
expectOneHarvest

# While the action travels. Whether it has arrived is open, so the player looks first.
killAt sending release $'settle\n'"$freeze"
printf '%s\n' farm 'wait 3' 'tap object:field#1' 'wait 0.8' 'tree seen.txt' >script.txt
"${play[@]}" "$moment" || fail "It does not start again."
if grep -q harvest_icon seen.txt; then
    expectOneHarvest "$swipe" release 'wait 3'
else
    expectOneHarvest
fi
