# Used by ./play and ./test. Installs missing Debian packages, or lists them if it can't.
packages=(
    g++ cmake ninja-build pkg-config ccache mold dpkg-dev
    libsdl2-dev libepoxy-dev libpango1.0-dev libfreetype-dev librsvg2-dev libzstd-dev libjpeg-dev libglm-dev libpugixml-dev nlohmann-json3-dev libssl-dev
    libopenal-dev libsndfile1-dev libavformat-dev libavcodec-dev libswscale-dev libbullet-dev librecast-dev
    libcurl4-openssl-dev libimgui-dev libgtest-dev libgmock-dev libbenchmark-dev
    libgl1-mesa-dri libegl1 libgles2 fonts-sil-andika fonts-opendyslexic fonts-comic-neue
)

install_missing() {
    if ! command -v apt-get >/dev/null; then
        echo "Tarnwick can only be built on Debian 12 or 13: ./play and ./test install the compiler and the libraries with apt-get." >&2
        exit 1
    fi
    local missing=()
    local installed
    installed=" $(dpkg-query -W -f '${db:Status-Status}=${Package} ' "${packages[@]}" 2>/dev/null || true)"
    for p in "${packages[@]}"; do
        [[ "$installed" == *" installed=$p "* ]] || missing+=("$p")
    done
    [ ${#missing[@]} -eq 0 ] && return
    local as_root=()
    if [ "$(id -u)" -ne 0 ]; then
        if ! command -v sudo >/dev/null; then
            echo "Tarnwick needs these packages. Please install them and try again:" >&2
            echo "  apt-get install ${missing[*]}" >&2
            exit 1
        fi
        as_root=(sudo)
    fi
    echo "Installing: ${missing[*]}"
    "${as_root[@]}" apt-get update -qq
    DEBIAN_FRONTEND=noninteractive "${as_root[@]}" apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
}

# build PRESET MINUTES: configures and builds. MINUTES: how long the first build takes on eight cores
build() {
    [ -e "build/$1/build.ninja" ] || echo "Building Tarnwick for the first time. That takes $2 minutes on eight cores, $((4 * $2)) on two; later builds only compile what has changed."
    # If the whole folder was moved or copied, CMake must forget the old one.
    local fresh=()
    [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$1/CMakeCache.txt" 2>/dev/null)" -ef . ] || fresh=(--fresh)
    cmake "${fresh[@]}" --preset "$1" >"build/$1.log" 2>&1 || { cat "build/$1.log" >&2; exit 1; }
    # Large files need 1 GB each to compile. Without a limit, a computer with four processors and 4 GB of memory could run out of it.
    local jobs=$(($(awk '/^MemAvailable/ { print $2 }' /proc/meminfo) / 1000000)) most=$(($(nproc) + 2))
    cmake --build --preset "$1" -j "${CMAKE_BUILD_PARALLEL_LEVEL:-$((jobs < 1 ? 1 : jobs < most ? jobs : most))}"
}
