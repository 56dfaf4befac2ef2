#!/usr/bin/env bash
# Game and server are killed at each step of a claim: killed-claim.sh PROGRAM
# Wheat on the stand fills a cell of the bingo card, which brings 100 coins by mail. The player has 2,500,000, and
# another letter with 500.
source "$(dirname "$0")/kill.sh"
play=("$1" --farm grown --size 568x320 --play script.txt --data phone)

fillCell='events BINGO_MISSION
farm
tap object:roadside_shop
until slot1 5
tap slot1
tap silo_tab_btn
wait 0.3
tap wheat
tap btn_register
until-not btn_register 2
tap close
wait 1
settle
look object:deco_obj_fountain
tap bodo
until ok_btn 30
wait 1'
takeReward='tap ok_btn
until-not ok_btn 3'

# killClaimAt MOMENT LINE...
killClaimAt() {
    rm -rf phone
    killAt "$1" "$fillCell" "${@:2}"
    # If the card still has the reward, the player takes it now.
    printf '%s\n' farm 'look object:deco_obj_fountain' 'tap bodo' 'until item1 10' 'wait 6' 'tree seen.txt' >script.txt
    "${play[@]}" || fail "It does not start again."
    printf '%s\n' farm 'look object:deco_obj_fountain' 'tap bodo' 'until item1 10' >script.txt
    if grep -q ok_btn seen.txt; then
        printf '%s\n' 'until ok_btn 10' 'wait 1' "$takeReward" >>script.txt
    fi
    printf '%s\n' 'wait 4' 'expect-not ok_btn' 'tap close_btn' settle 'tap mail_btn' settle 'wait 1' \
        'tap btn_take_all' 'tap yes' 'tap ok' settle 'wait 3' 'tap close' farm 'expect coin "2,500,600"' judge >>script.txt
    "${play[@]}" || fail "The reward is lost or doubled."
}

killClaimAt shown
# Whether the claim has arrived is open.
meanwhile=settle killClaimAt sending "$takeReward"
# The server has paid, and the game is told no result.
killClaimAt unheard 'troubles 1 100 repeated' "$takeReward" 'wait 0.2'
killClaimAt confirmed "$takeReward" settle
