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
# The server has the receipt, and the game has not asked for the gems.
killAt delivered "$(expectGems 5,110)" 'tap ok' "$toTheStore" 'tap store_pay' 'wait 0.2' 'expect-not ok'
# The server has credited them, and the game has not heard of it.
killAt confirmed "$(expectGems 5,220)" 'tap ok' "$toTheStore" 'troubles 1 100 repeated' 'tap store_pay' \
    'wait 0.2' settle 'expect-not ok'
killAt finished "$(expectGems 5,330)" 'tap ok' "$toTheStore" 'tap store_pay' 'until ok 20'

printf '%s\n' "$(expectGems 5,440)" 'expect-not ok' judge >script.txt
"${play[@]}" || fail "The gems are lost or doubled."
