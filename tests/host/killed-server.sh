#!/usr/bin/env bash
# The server's process is killed under a game that is harvesting, and starts again from its disk:
# killed-server.sh GAME SERVER
# The newcomer has 12 wheat and 120 experience; each of his three ripe fields gives 2 and 1.
set -euo pipefail
program=$1
serverProgram=$2
folder=$(mktemp -d)
game= server=
trap 'kill -KILL $game $server 2>/dev/null || true; rm -rf "$folder"' EXIT
cd "$folder"
fail() {
    echo "$1" >&2
    exit 1
}

startServer() {
    exec 3< <(exec "$serverProgram" server "$port" --farm settled --events none)
    server=$!
    read -r address <&3 && read -r authority <&3
}

# The game stands still meanwhile, or on a slow machine it would give up before the server is back.
replaceServer() {
    kill -STOP "$game"
    kill -KILL "$server"
    wait "$server" 2>/dev/null || true
    startServer || fail "The server does not start again."
    kill -CONT "$game"
}

# Below the ports that the system hands out, so that nobody takes it while the server is away.
port=$((20000 + $$ % 10000))
startServer || { ((++port)) && startServer; } || fail "The server does not start."

# The game stands still at a line that writes to a pipe, until that is read.
gate() {
    mkfifo "$1.gate"
    printf '%s\n' "tree $1.reached" "tree $1.gate"
}
await() {
    until [ -f "$1.reached" ]; do
        kill -0 "$game" || fail "The game does not get to \"$1\"."
        sleep 0.01
    done
}
pass() {
    cat "$1.gate" >/dev/null
}
reap() {
    printf '%s\n' "tap object:field#$1" 'wait 0.8' 'press harvest_icon' "move object:field#$1 0.2"
}

cat >script.txt <<SCRIPT
farm
wait 3
$(reap 1)
release
settle
$(reap 2)
$(gate swiping)
release
settle
$(reap 3)
release
$(gate sending)
settle
$(gate sent)
farm
wait 3
tap icon_level
expect exp "123/850"
tap object:field#3
wait 0.8
expect icon1 "18"
SCRIPT
"$program" --size 568x320 --play script.txt --data game --server "$address" --ca "$authority" &
game=$!

# One harvest is confirmed, and the finger is in the middle of the next.
await swiping
replaceServer
pass swiping

# Somewhere between the request and its reply.
await sending
pass sending
replaceServer
await sent
pass sent

wait "$game" || fail "The harvest is lost or doubled."
