#!/bin/bash
# Renews Resources/look/portraits/ from the game as it has been built in the given folder.
set -euo pipefail
game=$(realpath "${1:?usage: portraits.sh BUILD}")/tobbinmoor
tools=$(dirname "$(realpath "$0")")
portraits=$tools/../../Resources/look/portraits
scratch=$(mktemp -d)
trap 'rm -r "$scratch"' EXIT
cd "$scratch"

for farm in settled grown; do
    cat > play.txt <<SCRIPT
farm
wait 3
look object:silo
picture $farm.png
look object:house
drag 300 150 260 170 1
pinch 4
wait 2
picture $farm-near.png
pinch 0.1
wait 2
look object:chicken_coop
picture $farm-far.png
SCRIPT
    "$game" --play play.txt --farm $farm --lang en --size 1136x640
done
mv grown.png farm.png
rm settled.png
"$tools/sheet.py" structures.png --zoom 0.9

mkdir -p "$portraits"
for picture in *.png; do
    ffmpeg -loglevel error -y -i "$picture" -q:v 8 "$portraits/${picture%.png}.jpg"
done
