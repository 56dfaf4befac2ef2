#!/usr/bin/env bash
# Two games on one server reach for the same box of the uncle's train: two-games.sh GAME SERVER
# Each has 40 tickets. Exactly one of them pays one, and is rewarded.
set -euo pipefail
program=$1
folder=$(mktemp -d)
cd "$folder"
fail() {
    echo "$1" >&2
    exit 1
}

exec 3< <(exec "$2" server --farm grown --events none)
server=$!
trap 'kill -KILL "$server" $(jobs -p) 2>/dev/null || true; rm -rf "$folder"' EXIT
read -r address <&3 && read -r authority <&3 || fail "The server does not start."

visit='farm
wait 3
key developer
until other_farm_name 10
wait 3
tap object:station_normal
until box1 10
wait 0.5'

declare -A games
for who in one other; do
    # The game stands still at the line that writes to the pipe, its finger on the button.
    mkfifo "$who.gate"
    printf '%s\n' "$visit" 'tap box1' 'wait 0.5' 'press coupon_fill_btn' "tree $who.ready" "tree $who.gate" \
        release 'wait 1' settle 'wait 5' "tree $who.played" \
        "$visit" 'tap box5' 'wait 0.5' "tree $who.loaded" >"$who.txt"
    "$program" --size 568x320 --play "$who.txt" --data "$who" --server "$address" --ca "$authority" &
    games[$who]=$!
done
for who in one other; do
    until [ -f "$who.ready" ]; do
        kill -0 "${games[$who]}" || fail "A game does not get to the box."
        sleep 0.05
    done
done
cat one.gate >/dev/null &
cat other.gate >/dev/null &
for who in one other; do
    wait "${games[$who]}" || fail "A game does not play to its end."
done

# figure NODE FILE
figure() {
    sed -n "s/.* \"$1\" at .*: //p" "$2" | tr -d , | grep -m1 . || fail "$2 does not show $1."
}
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
