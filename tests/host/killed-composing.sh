#!/usr/bin/env bash
# Game and server are killed at each step of a composition: killed-composing.sh PROGRAM
# It takes a rod and 50 of 5,000 fish coins, and brings the other rod from 0 to 25 of 44 stars.
source "$(dirname "$0")/kill.sh"
play=("$1" --farm grown --size 568x320 --play script.txt --data phone)

open='farm
sail
settle
wait 4
tap tool_box_btn
wait 0.5
tap Lv.3
wait 0.5'
choose='tap compose_btn
until clear_btn 5
wait 0.5
tap "Lv. 2"
wait 0.3
tap compose_btn
until yes 5'

killAt asked "$open" 'expect exp_text 0/44' "$choose"
killAt sent "$open" 'expect exp_text 0/44' "$choose" 'tap yes' 'wait 0.1'
# Whether the server has heard of it: rod, coins and stars agree.
printf '%s\n' "$open" 'tree seen.txt' >script.txt
"${play[@]}" || fail "It does not start again."
if grep -q 25/44 seen.txt; then
    printf '%s\n' farm sail settle 'expect coin 4,950' judge >script.txt
    "${play[@]}" || fail "The rod has learnt for nothing."
else
    killAt done "$open" "$choose" 'tap yes' 'until btn_ok 5' settle
    printf '%s\n' "$open" 'expect exp_text 25/44' 'tap 2 2' 'expect coin 4,950' judge >script.txt
    "${play[@]}" || fail "A composition is lost or was paid twice."
fi
