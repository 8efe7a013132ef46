# Functions shared by ./play, ./check and ./gallery: install system libraries, and compile. The scripts set $root to the project's folder.

# The libraries that all programs need, and those for a window, each as LIBRARY:PACKAGE with its Debian package.
# The SDK needs libssl and certificates to download packages. ca-certificates installs both, whatever the package of libssl is called.
basic_libraries=(libssl.so:ca-certificates libfontconfig.so.1:libfontconfig1)
window_libraries=(
    libX11.so.6:libx11-6 libXext.so.6:libxext6 libXcursor.so.1:libxcursor1 libXi.so.6:libxi6 libXrandr.so.2:libxrandr2 libXfixes.so.3:libxfixes3
    libGL.so.1:libgl1 libEGL.so.1:libegl1
)
# Some desktops only have Wayland.
[[ -n ${DISPLAY:-} || -z ${WAYLAND_DISPLAY:-} ]] || window_libraries+=(
    libwayland-client.so.0:libwayland-client0 libwayland-cursor.so.0:libwayland-cursor0 libwayland-egl.so.1:libwayland-egl1 libxkbcommon.so.0:libxkbcommon0
)

fail() {
    echo "$1" >&2
    exit 1
}

require_dotnet() {
    command -v dotnet >/dev/null || fail "Please install the .NET SDK 10 first: https://dotnet.microsoft.com/download"
    # Otherwise .NET requires the ICU libraries, which minimal systems lack and no program here needs.
    export DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1
}

# Installs the packages of missing libraries (LIBRARY:PACKAGE...). Other systems than Linux have all of them.
require_libraries() {
    [[ $(uname) == Linux ]] || return 0
    local installed pair packages=()
    installed=$(PATH=$PATH:/sbin:/usr/sbin ldconfig -p)
    for pair in "$@"; do
        [[ $installed == *"${pair%%:*}"* ]] || packages+=("${pair##*:}")
    done
    install_packages "${packages[@]}"
}

# Installs Debian packages if that needs no password. Otherwise it fails and says what to type.
install_packages() {
    (($# > 0)) || return 0
    local as_root=()
    command -v apt-get >/dev/null || fail "Please install these packages, which may have other names on your system: $*"
    if ((EUID != 0)); then
        sudo -n true 2>/dev/null || fail "Please install a few packages first: sudo apt install $*"
        as_root=(sudo -n)
    fi
    echo "Installing $*"
    # The list of packages may be missing or outdated, so a failed installation is tried again after an update.
    DEBIAN_FRONTEND=noninteractive "${as_root[@]}" apt-get install -qq --no-install-recommends "$@" >/dev/null 2>&1 ||
        { "${as_root[@]}" apt-get update -qq && DEBIAN_FRONTEND=noninteractive "${as_root[@]}" apt-get install -qq --no-install-recommends "$@" >/dev/null; } ||
        fail "The installation failed. Please install the packages yourself: sudo apt install $*"
}

# Runs a command with a lock, so that ./play, ./check and ./gallery never build in this folder at the same time.
with_build_lock() {
    { mkdir -p "$root/build" && [[ -w $root/build ]]; } 2>/dev/null || fail "The project has to be built first, but you can't write to $root. Please run this command as a user who can."
    (
        ! command -v flock >/dev/null || flock 9
        # Servers that the compiler leaves running must not inherit the lock.
        "$@" 9>&-
    ) 9>"$root/build/lock"
}

# Compiles a project or solution, and only prints warnings and errors.
compile() {
    dotnet msbuild "$@" -restore -maxcpucount -verbosity:quiet -nologo -property:Configuration=Release
}
