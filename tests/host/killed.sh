#!/usr/bin/env bash
# The game's process is killed during a harvest, and starts again from its disk: killed.sh PROGRAM
# The newcomer has 12 wheat and 120 experience; each of his three ripe fields gives 2 and 1.
source "$(dirname "$0")/kill.sh"
play=("$1" --farm settled --size 568x320 --play script.txt --data phone)

swipe='tap object:field#1
wait 0.8
press harvest_icon
move object:field#1 0.2
move object:field#3 0.3'

# killHarvestAt MOMENT LINE...
killHarvestAt() {
    rm -rf phone
    killAt "$1" farm 'wait 3' "$swipe" "${@:2}"
}

# After these lines, the three fields have given their crop exactly once.
expectOneHarvest() {
    printf '%s\n' farm 'wait 3' "$@" 'tap icon_level' 'expect exp "123/850"' \
        'tap object:field#3' 'wait 0.8' 'expect icon1 "18"' judge >script.txt
    "${play[@]}" || fail "The harvest is lost or doubled."
}

killHarvestAt swiping
expectOneHarvest "$swipe" release 'wait 3'

killHarvestAt confirmed release settle
expectOneHarvest

# While the action travels. Whether it has arrived is open, so the player looks first.
meanwhile=settle killHarvestAt sending release
printf '%s\n' farm 'wait 3' 'tap object:field#1' 'wait 0.8' 'tree seen.txt' >script.txt
"${play[@]}" || fail "It does not start again."
if grep -q harvest_icon seen.txt; then
    expectOneHarvest "$swipe" release 'wait 3'
else
    expectOneHarvest
fi
