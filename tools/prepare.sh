# Shared by play, check, bench, drive and the commands in here: installs what is missing, builds, packs the content.
# Sourced with `preset` set to a name from CMakePresets.json, or unset for the game as people play it,
# with `targets` set to the programs that are wanted, or unset for all, and `packages` to what else has to be there.
# `PRESET=quick ./check` builds sooner and runs slower.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

packages+=(
    clang-16 libclang-rt-16-dev cmake ninja-build ccache mold pkg-config
    libsdl2-dev libsdl2-image-dev libfreetype-dev libsdl2-mixer-dev libgles-dev libegl-dev libgl1-mesa-dri
    libglm-dev nlohmann-json3-dev libpugixml-dev libzip-dev libcurl4-openssl-dev libssl-dev libsodium-dev
    libsqlite3-dev libzstd-dev libvorbis-dev libspdlog-dev doctest-dev libbenchmark-dev locales
    fonts-noto-core fonts-noto-cjk fonts-noto-color-emoji
)
source "$root/tools/install.sh"
install_missing "${packages[@]}"

preset=${preset:-${PRESET:-game}}
build=$root/build
[ "$preset" = game ] || build=$root/build-$preset
# Also anew when the presets have changed, which may name another compiler.
if [ ! -f "$build/build.ninja" ] || [ "$root/CMakePresets.json" -nt "$build/CMakeCache.txt" ]; then
    (cd "$root" && cmake --preset "$preset" --fresh >/dev/null)
fi
[ -x "$build/pack" ] || echo "Building. The first time this takes a minute or two."
if [ -t 1 ]; then
    ninja -C "$build" pack "${targets[@]:-all}"
else
    ninja -C "$build" --quiet pack "${targets[@]:-all}" | sed '/no work to do/d'
fi
# All builds pack the same, but one with sanitizers takes minutes for it.
[ -d "$build/content" ] || [ ! -d "$root/build/content" ] || cp -r "$root/build/content" "$build/content"
[ -d "$build/content" ] || echo "Drawing the textures and making the sounds."
"$build/pack" "$root/assets" "$build/content"
