# What `run` and `test` share: source it, then call prepare and build.

root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

# The leak check guesses the size of a loaded library's thread storage, and crashes when it guesses wrong.
# Freed memory that is handed back to the system is soon fetched again, page by page.
export ASAN_OPTIONS=intercept_tls_get_addr=0:allocator_release_to_os_interval_ms=-1${ASAN_OPTIONS:+:$ASAN_OPTIONS}

fail() {
    echo "$1" >&2
    exit 1
}

# Installs those of tools/packages that this machine lacks.
prepare() {
    command -v dpkg-query apt-get >/dev/null || fail "This needs Debian 12, or the packages of tools/packages by hand."
    local wanted missing
    mapfile -t wanted < <(sed 's/#.*//' "$root/tools/packages" | grep -o '[^ ]*' | sort)
    mapfile -t missing < <(comm -23 <(printf '%s\n' "${wanted[@]}") \
        <(dpkg-query -W -f '${db:Status-Abbrev} ${Package}\n' "${wanted[@]}" 2>/dev/null | sed -n 's/^ii *//p' | sort))
    [ ${#missing[@]} -gt 0 ] || return 0

    local install=(env DEBIAN_FRONTEND=noninteractive apt-get -q -o DPkg::Lock::Timeout=600)
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "Please install as root: apt-get install ${missing[*]}"
        install=(sudo "${install[@]}")
    fi
    echo "Installing ${#missing[@]} packages: ${missing[*]}"
    "${install[@]}" update || echo "The package lists could not be renewed; trying with the old ones." >&2
    "${install[@]}" install -y --no-install-recommends "${missing[@]}" ||
        fail "Some packages could not be installed; see above."
}

# build PRESET [TARGET ...]: configures when that is due, and compiles.
build() {
    local folder="$root/build-$1"
    if [ "$root/CMakePresets.json" -nt "$folder/build.ninja" ]; then
        (cd "$root" && cmake --preset "$1" --log-level=WARNING) || fail "The build could not be set up; see above."
    fi
    ninja -C "$folder" "${@:2}" || fail "The build failed; see above."
}
