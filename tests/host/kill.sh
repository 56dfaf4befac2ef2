# For scripts that kill the game's process, and with it its server. They say in `play` how it is started.
set -euo pipefail
folder=$(mktemp -d)
game=
trap '[ -z "$game" ] || kill -KILL "$game" 2>/dev/null || true; rm -rf "$folder"' EXIT
cd "$folder"
fail() {
    echo "$moment: $1" >&2
    exit 1
}

# Nobody reads this pipe: the game stands still at the line that writes to it.
mkfifo pipe

# killAt MOMENT LINE...
# Plays the lines up to that moment. After it the game goes on with `meanwhile`, if that is set.
killAt() {
    moment=$1
    printf '%s\n' "${@:2}" "tree $moment.txt" "${meanwhile:-}" 'tree pipe' >script.txt
    "${play[@]}" &
    game=$!
    until [ -f "$moment.txt" ]; do
        kill -0 "$game" 2>/dev/null || fail "It has ended by itself."
        sleep 0.01
    done
    kill -KILL "$game"
    wait "$game" 2>/dev/null || true
    game=
}
