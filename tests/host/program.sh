#!/usr/bin/env bash
# The program as a process: program.sh PROGRAM
set -euo pipefail
program=$1
folder=$(mktemp -d)
game=
trap '[ -z "$game" ] || kill -KILL "$game"; rm -rf "$folder"' EXIT
cd "$folder"
fail() {
    echo "$1" >&2
    exit 1
}

printf 'farm\ntree open.txt\nwait 1000000\n' >long.txt
"$program" --play long.txt --data farm 2>errors.txt &
game=$!
until [ -f open.txt ]; do
    kill -0 "$game" || fail "It has ended by itself: $(cat errors.txt)"
    sleep 0.05
done

"$program" --play long.txt --data farm 2>second.txt && fail "A second one shares the folder."
grep -q "already open" second.txt || fail "A second one says: $(cat second.txt)"

kill -TERM "$game"
status=0
wait "$game" || status=$?
game=
[ "$status" = 1 ] || fail "A signal ends it with status $status, not in good order."
[ ! -s errors.txt ] || fail "It talks though nothing is wrong: $(cat errors.txt)"

echo "wait 0.1" >short.txt
"$program" --play short.txt --data farm --log 2>log.txt || fail "The folder stays locked."
[ -s log.txt ] || fail "The log is not shown when it is asked for."

"$program" --play short.txt --data short.txt/farm 2>disk.txt && fail "It plays without a place for the farm."
grep -q "nothing can be written" disk.txt || fail "Without a place for the farm it says: $(cat disk.txt)"

for nonsense in "--lang xx" "--gallery nope"; do
    "$program" --play short.txt $nonsense 2>nonsense.txt && fail "It takes $nonsense."
    grep -q "${nonsense#* }" nonsense.txt || fail "Of $nonsense it says: $(cat nonsense.txt)"
done
