#!/usr/bin/env bash
# Two games on one server deliver to the goal of all players at once: two-givers.sh GAME SERVER
# The total rises by the sum, and both see it.
events=ORDER_EVERY_COUNT
source "$(dirname "$0")/race.sh"

visit='farm
wait 3
tap guest:mayor
until btn_register 20
wait 1'
chosen='
tap btn_item_add
tap btn_item_add
tap btn_item_add
press btn_register'
race "${visit/until/$'until auto_btn 5\ntap auto_btn\nuntil'}$chosen" "$visit"

# total FILE
total() {
    local digits= place
    for place in 4 3 2 1; do digits+=$(figure "lbl_cur_count_$place" "$1"); done
    echo $((10#$digits))
}

for who in one other; do
    before=$(total "$who.ready") after=$(total "$who.loaded")
    ((after == before + 6)) || fail "A game saw $before before both delivered 3, and $after afterwards."
done
