#!/usr/bin/env bash
# Game and server are killed at each step of a gem purchase: killed-purchase.sh PROGRAM
# One player goes through all of them. He has 5,000 gems, and the product brings 110.
source "$(dirname "$0")/kill.sh"
play=("$1" --farm grown --size 568x320 --play script.txt --data phone)

# After a login he has so many. A message may tell him of an order that has arrived.
expectGems() {
    printf '%s\n' farm settle 'wait 1' settle "until \"$1\" 5"
}
toTheStore='until-not ok 2
tap hud_gem_btn
until tobbinmoor.gems_2 10
tap tobbinmoor.gems_2
tap yes
until store_pay 20'

killAt choosing "$(expectGems 5,000)" "$toTheStore"
# The store has the money, and the server knows nothing yet.
killAt paid "$(expectGems 5,000)" "$toTheStore" 'tap store_late'
# The game confirms with its next batch, and is told no result from here on.
payUnheard=$'troubles 1 100 repeated\ntap store_pay\nwait 0.2'
# The server has the receipt.
killAt delivered "$(expectGems 5,110)" 'tap ok' "$toTheStore" "$payUnheard"
# It has credited the gems, too.
killAt confirmed "$(expectGems 5,220)" 'tap ok' "$toTheStore" "$payUnheard" settle 'expect-not ok'
killAt finished "$(expectGems 5,330)" 'tap ok' "$toTheStore" 'tap store_pay' 'until ok 20'

printf '%s\n' "$(expectGems 5,440)" 'expect-not ok' judge >script.txt
"${play[@]}" || fail "The gems are lost or doubled."
