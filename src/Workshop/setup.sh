# What ./play, ./check and ./gallery have in common: libraries of the system, the program, the content. They set $root, the folder of the project.

# The libraries that everything here needs, and those for a window, each with the Debian package that brings it.
# Certificates bring libssl along, whatever its package is called; without both the SDK fetches nothing.
basic_libraries=(libssl.so:ca-certificates libfontconfig.so.1:libfontconfig1)
window_libraries=(
    libX11.so.6:libx11-6 libXext.so.6:libxext6 libXcursor.so.1:libxcursor1 libXi.so.6:libxi6 libXrandr.so.2:libxrandr2 libXfixes.so.3:libxfixes3
    libGL.so.1:libgl1 libEGL.so.1:libegl1
)
# Some desktops have nothing but Wayland.
[[ -n ${DISPLAY:-} || -z ${WAYLAND_DISPLAY:-} ]] || window_libraries+=(
    libwayland-client.so.0:libwayland-client0 libwayland-cursor.so.0:libwayland-cursor0 libwayland-egl.so.1:libwayland-egl1 libxkbcommon.so.0:libxkbcommon0
)

fail() {
    echo "$1" >&2
    exit 1
}

require_dotnet() {
    command -v dotnet >/dev/null || fail "Please install the .NET SDK 10 first: https://dotnet.microsoft.com/download"
    # The SDK wants a library for the languages of the world, which a bare system lacks and nothing here needs.
    export DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1
}

# Makes sure that the system has these libraries (LIBRARY:PACKAGE...); only Linux may lack them.
require_libraries() {
    [[ $(uname) == Linux ]] || return 0
    local known pair packages=()
    known=$(PATH=$PATH:/sbin:/usr/sbin ldconfig -p)
    for pair in "$@"; do
        [[ $known == *"${pair%%:*}"* ]] || packages+=("${pair##*:}")
    done
    install_packages "${packages[@]}"
}

# Installs Debian packages where that is allowed without asking; elsewhere it says what to type.
install_packages() {
    (($# > 0)) || return 0
    local as_root=()
    command -v apt-get >/dev/null || fail "Please install what your system calls these packages: $*"
    if ((EUID != 0)); then
        sudo -n true 2>/dev/null || fail "Please install a few packages first: sudo apt install $*"
        as_root=(sudo -n)
    fi
    echo "Installing $*"
    # The list of packages may be missing or too old: then it is fetched, and once more.
    DEBIAN_FRONTEND=noninteractive "${as_root[@]}" apt-get install -qq --no-install-recommends "$@" >/dev/null 2>&1 ||
        { "${as_root[@]}" apt-get update -qq && DEBIAN_FRONTEND=noninteractive "${as_root[@]}" apt-get install -qq --no-install-recommends "$@" >/dev/null; } ||
        fail "That failed. Please install them by hand: sudo apt install $*"
}

# Runs a command while no other ./play or ./check builds in this folder.
alone() {
    { mkdir -p "$root/build" && [[ -w $root/build ]]; } 2>/dev/null || fail "This has to be built first, and you may not write to $root: please start it as somebody who may"
    (
        ! command -v flock >/dev/null || flock 9
        # Servers that the compiler leaves running must not inherit the lock.
        "$@" 9>&-
    ) 9>"$root/build/lock"
}

# Compiles a project or solution, and says nothing unless something is wrong.
compile() {
    dotnet msbuild "$@" -restore -maxcpucount -verbosity:quiet -nologo -property:Configuration=Release
}
