#!/usr/bin/env bash
# Two games on one server reach for the same box of the uncle's train: two-games.sh GAME SERVER
# Each has 40 tickets. Exactly one of them pays one, and is rewarded.
source "$(dirname "$0")/race.sh"

visit='farm
wait 3
key developer
until other_farm_name 10
wait 3
tap object:station_normal
until box1 10
wait 0.5'

race "$visit"$'\ntap box1\nwait 0.5\npress coupon_fill_btn' "$visit"$'\ntap box5\nwait 0.5'

outcomes=
for who in one other; do
    before=$(figure coin "$who.ready") played=$(figure coin "$who.played") loaded=$(figure coin "$who.loaded")
    [ "$played" = "$loaded" ] || fail "A game has shown $played coins, but the server keeps $loaded."
    outcomes+=$(figure coupon_fill_count "$who.loaded")$( ((loaded > before)) && echo rewarded || echo unrewarded)' '
done
case $outcomes in
'39rewarded 40unrewarded ' | '40unrewarded 39rewarded ') ;;
*) fail "Tickets and rewards: $outcomes" ;;
esac
