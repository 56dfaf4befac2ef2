#!/usr/bin/env bash
# Two games on one server find each other by a friend code, as the README tells: two-friends.sh GAME SERVER
set -euo pipefail
program=$1
folder=$(mktemp -d)
cd "$folder"

exec 3< <(exec "$2" server --farm grown --events none)
server=$!
trap 'kill -KILL "$server" 2>/dev/null || true; rm -rf "$folder"' EXIT
read -r address <&3 && read -r authority <&3

# play WHO COMMAND…
play() {
    printf '%s\n' farm 'wait 3' "${@:2}" >"$1.txt"
    "$program" --size 568x320 --play "$1.txt" --data "$1" --server "$address" --ca "$authority"
}

play one 'tap profile_btn' settle 'tap btn_invitefriend' 'until txt_code 2' 'tree code.txt'
code=$(sed -n 's/.* "txt_code" at .*: //p' code.txt)
play two 'tap social_btn' settle 'tap btn_friend' 'tap btn_find' 'tap edit_friend_code' "type $code" 'tap btn_ok' \
    'until btn_yes 10' 'wait 0.5' 'tap btn_yes' 'until-not btn_yes 10' settle 'wait 1' 'tap "Sunny Acres"' \
    'until unfollow_btn 10'
play one 'tap social_btn' settle 'tap btn_follower' 'wait 0.5' 'expect "Sunny Acres"' \
    'tap btn_visitor' 'wait 0.5' 'expect "Sunny Acres"'
