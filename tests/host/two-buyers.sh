#!/usr/bin/env bash
# Two games on one server reach for the same listing of a neighbour: two-buyers.sh GAME SERVER
# Exactly one of them pays.
source "$(dirname "$0")/race.sh"

visit='farm
tap object:roadside_shop
until left_friend 10
tap left_friend
until btn_sale 30
wait 3'
race "$visit"$'\npress slot1' "$visit"

outcomes=
for who in one other; do
    before=$(figure coin "$who.ready") played=$(figure coin "$who.played") loaded=$(figure coin "$who.loaded")
    [ "$played" = "$loaded" ] || fail "A game has shown $played coins, but the server keeps $loaded."
    grep -q '"btn_other_sold"' "$who.played" || fail "A game still shows the listing on sale."
    outcomes+=$( ((loaded < before)) && echo paid || echo $((loaded - before)))' '
done
case $outcomes in
'paid 0 ' | '0 paid ') ;;
*) fail "Coins: $outcomes" ;;
esac
