#!/usr/bin/env bash
# Game and server are killed in the middle of what costs or brings leaves in the house: killed-lodgers.sh PROGRAM
# The player has 5,000. The lodger brings 12; another door, a decoration and a chair cost 500, 120 and 150.
source "$(dirname "$0")/kill.sh"
play=("$1" --farm grown --size 1136x640 --play script.txt --data phone)

enter='farm
house
settle
wait 3'

# expectOnce DEED LEAVES LINE...
# The game is killed while the deed travels. If the server has not heard of it, the player does it again, and
# the game is killed after the answer. Either way he has paid and got it once.
expectOnce() {
    local deed=$1 leaves=$2
    shift 2
    meanwhile=settle killAt "$deed-sending" "$enter" "$@"
    printf '%s\n' "$enter" 'tree seen.txt' >script.txt
    "${play[@]}" || fail "It does not start again."
    grep -q "\"leaf\".* $leaves\$" seen.txt || killAt "$deed-confirmed" "$enter" "$@" 'wait 0.3' settle
    printf '%s\n' "$enter" "expect leaf \"$leaves\"" judge >script.txt
    "${play[@]}" || fail "Leaves are lost or were paid twice."
}

expectOnce gathering 5,012 'clock +60' 'wait 3' 'tap lodger:house_cat'
expectOnce door 4,512 'tap resident_btn' 'wait 1' 'tap upgrade_btn' 'wait 0.6' 'tap upgrade'
expectOnce exchange 4,392 'tap resident_btn' 'wait 1' 'tap door_1' 'wait 0.8' 'tap deco_list' 'wait 0.8' 'tap 120'
expectOnce chair 4,242 'offer house_sea_chair 330 160' 'wait 0.5' 'tap ok_btn'
