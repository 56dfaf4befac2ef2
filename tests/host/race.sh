# For scripts that are called with GAME SERVER, and let two games on one server press a button at once.
set -euo pipefail
program=$1
folder=$(mktemp -d)
cd "$folder"
fail() {
    echo "$1" >&2
    exit 1
}

exec 3< <(exec "$2" server --farm grown --events "${events:-none}")
server=$!
trap 'kill -KILL "$server" $(jobs -p) 2>/dev/null || true; rm -rf "$folder"' EXIT
read -r address <&3 && read -r authority <&3 || fail "The server does not start."

# race STEPS_UP_TO_THE_PRESS STEPS_TO_LOOK_AGAIN
# Leaves what "one" and "other" have shown in WHO.ready, WHO.played and WHO.loaded.
race() {
    declare -A games
    for who in one other; do
        # The game stands still at a line that writes to a pipe: first with its finger on the button, then
        # until the other one, whose seconds may be longer, has done his part too.
        mkfifo "$who.ready.gate" "$who.done.gate"
        printf '%s\n' "$1" "tree $who.ready" "tree $who.ready.gate" \
            release 'wait 1' settle 'wait 5' settle "tree $who.done" "tree $who.done.gate" \
            'wait 5' "tree $who.played" \
            "$2" "tree $who.loaded" >"$who.txt"
        "$program" --size 568x320 --play "$who.txt" --data "$who" --server "$address" --ca "$authority" &
        games[$who]=$!
    done
    for moment in ready done; do
        for who in one other; do
            until [ -f "$who.$moment" ]; do
                kill -0 "${games[$who]}" || fail "A game does not get $moment."
                sleep 0.05
            done
        done
        cat "one.$moment.gate" >/dev/null &
        cat "other.$moment.gate" >/dev/null &
    done
    for who in one other; do
        wait "${games[$who]}" || fail "A game does not play to its end."
    done
}

# figure NODE FILE
figure() {
    sed -n "s/.* \"$1\" at .*: //p" "$2" | tr -d , | grep -m1 . || fail "$2 does not show $1."
}
