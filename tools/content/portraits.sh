#!/bin/bash
# Renews Resources/look/portraits/ from the game as it has been built in the given folder.
set -euo pipefail
game=$(realpath "${1:?usage: portraits.sh BUILD}")/tobbinmoor
tools=$(dirname "$(realpath "$0")")
portraits=$tools/../../Resources/look/portraits
scratch=$(mktemp -d)
trap 'rm -r "$scratch"' EXIT
cd "$scratch"

# zooms FARM MIDDLE: the commands for the farthest and the nearest view.
zooms() {
    printf '%s\n' "pinch 0.2" "wait 2" "look object:$2" "picture $1-far.png" \
        "pinch 4" "wait 20" "look object:house" "picture $1-near.png"
}

# The camera is a new player's only after his first lessons.
{ printf '%s\n' "farm new" "follow visitor:1 600" "wait 2"; zooms new house; } > new.txt
{ printf '%s\n' "farm grown" "wait 3" "look object:apple_tree" "drag 560 320 610 370 1" "wait 2" "picture farm.png"; zooms grown chicken_coop; } > grown.txt
for script in new.txt grown.txt; do
    "$game" --play $script --lang en --size 1280x720
done
"$tools/sheet.py" structures.png --zoom 0.9

mkdir -p "$portraits"
for picture in *.png; do
    ffmpeg -loglevel error -y -i "$picture" -q:v 5 "$portraits/${picture%.png}.jpg"
done
