#!/usr/bin/env python3
"""Builds a page that runs a game in a phone's browser: tools/web/build.py [quillora|tarnholm], on Debian 12.

Debian's emscripten is too old for our C++, so clang 19 compiles, with its own libc++ and emscripten's C library.
Everything lies in build/web/; the page is build/web/quillora/index.html. JOBS=2 leaves the machine to others."""
import glob, os, re, shutil, subprocess, sys

GAMES = {'quillora': ('main', 'game', 'game'), 'tarnholm': ('main_tarnholm', 'hexgame', 'hexgame')}
PACKAGES = '''emscripten clang-19 lld-19 llvm-19 ninja-build ccache nodejs node-acorn python3 dpkg-dev tcl make gcc libc6-dev
  xz-utils libfmt-dev nlohmann-json3-dev libimgui-dev fonts-dosis'''.split()
SOURCES = 'libsdl2 libsdl2-image libsdl2-mixer freetype sqlite3 box2d libogg libvorbis fmtlib imgui'.split()

os.chdir(os.path.dirname(os.path.abspath(__file__)) + '/../..')
game = sys.argv[1] if len(sys.argv) > 1 else 'quillora'
main, folder, asset_folder = GAMES[game]
WEB = 'build/web'
SRC, SYS, INC, LIB = WEB + '/src', WEB + '/cache/sysroot', WEB + '/cache/sysroot/include', WEB + '/cache/sysroot/lib/wasm32-emscripten'
EMSCRIPTEN = '/usr/share/emscripten'


def run(command, **more):
    subprocess.run(command, shell=isinstance(command, str), check=True, **more)


def source(name):
    return sorted(d for d in glob.glob(f'{SRC}/{name}[-_][0-9]*') if os.path.isdir(d))[0]


def install():
    status = subprocess.run(['dpkg-query', '-W', '-f', '${db:Status-Status}\n', *PACKAGES], capture_output=True, text=True).stdout
    if status.split().count('installed') < len(PACKAGES):
        run(['apt-get', 'update', '-qq'])
        run(['apt-get', 'install', '-qqy', '--no-install-recommends', *PACKAGES], env={**os.environ, 'DEBIAN_FRONTEND': 'noninteractive'})


def fetch_sources():
    if os.path.exists(f'{SRC}/complete'):
        return
    os.makedirs(f'{SRC}/lists/partial', exist_ok=True)
    # The system's own package sources, asked for source packages.
    shutil.rmtree(f'{SRC}/places', ignore_errors=True)
    os.makedirs(f'{SRC}/places')
    for place in glob.glob('/etc/apt/sources.list') + glob.glob('/etc/apt/sources.list.d/debian*'):
        with open(place) as old, open(f'{SRC}/places/{os.path.basename(place)}'.replace('sources.list', 'main.list'), 'w') as new:
            new.write(re.sub(r'^(Types: *|)deb(?=\s)', r'\1deb-src', old.read(), flags=re.M))
    apt = ['apt-get', '-qq', '-o', 'Dir::Etc::sourcelist=/dev/null', '-o', 'Dir::Etc::sourceparts=' + os.path.abspath(f'{SRC}/places'),
           '-o', 'Dir::State::lists=' + os.path.abspath(f'{SRC}/lists'), '-o', 'APT::Sandbox::User=root']
    run([*apt, 'update'])
    run([*apt, 'source', *SOURCES], cwd=SRC)
    run([*apt, 'source', '--download-only', 'llvm-toolchain-19'], cwd=SRC)
    parts = [f'*/{part}' for part in ('libcxx/include', 'libcxx/src', 'libcxx/vendor', 'libcxxabi/include', 'libcxxabi/src',
                                      'libunwind/include', 'libunwind/src')]
    run(['tar', 'xf', os.path.basename(glob.glob(f'{SRC}/llvm-toolchain-19_*.orig.tar.xz')[0]), '--wildcards', *parts], cwd=SRC)
    os.makedirs(source('sqlite3') + '/build', exist_ok=True)
    run('../configure >log 2>&1 && make sqlite3.c >>log 2>&1', cwd=source('sqlite3') + '/build')
    # Only the kinds of fonts that there are today.
    run(['sed', '-i', r'/t1cid\|pfr_\|t42\|winfnt\|pcf\|bdf\|svg/d', source('freetype') + '/include/freetype/config/ftmodule.h'])
    open(f'{SRC}/complete', 'w').close()


def make_sysroot():
    if os.path.exists(f'{WEB}/cache/complete'):
        return
    shutil.rmtree(f'{WEB}/cache', ignore_errors=True)
    os.makedirs(LIB)
    old = f'{EMSCRIPTEN}/cache/sysroot'
    shutil.copytree(f'{old}/include', INC)
    for file in glob.glob(f'{old}/lib/wasm32-emscripten/*.*'):
        if not os.path.basename(file).startswith(('libc++', 'libunwind')):
            shutil.copy(file, LIB)
    shutil.copy(f'{EMSCRIPTEN}/cache/sysroot_install.stamp', f'{WEB}/cache')
    shutil.rmtree(f'{INC}/c++/v1')
    llvm = source('llvm-toolchain-19')
    shutil.copytree(f'{llvm}/libcxx/include', f'{INC}/c++/v1')
    shutil.copy(f'{llvm}/libcxx/vendor/llvm/default_assertion_handler.in', f'{INC}/c++/v1/__assertion_handler')
    for file in glob.glob(f'{llvm}/libcxxabi/include/*.h'):
        shutil.copy(file, f'{INC}/c++/v1')
    with open(f'{INC}/c++/v1/__config_site', 'w') as file:
        for line in ('_LIBCPP_ABI_VERSION 2', '_LIBCPP_ABI_NAMESPACE __2', '_LIBCPP_HAS_MUSL_LIBC', '_LIBCPP_HAS_THREAD_API_PTHREAD',
                     '_LIBCPP_DISABLE_VISIBILITY_ANNOTATIONS', '_LIBCPP_HAS_NO_VENDOR_AVAILABILITY_ANNOTATIONS',
                     '_LIBCPP_HAS_NO_TIME_ZONE_DATABASE', '_LIBCPP_PSTL_BACKEND_SERIAL', '_LIBCPP_HARDENING_MODE_DEFAULT 2'):
            file.write(f'#define {line}\n')
    sdl = source('libsdl2')
    shutil.copytree(f'{sdl}/include', f'{INC}/SDL2')
    shutil.copy(f'{sdl}/include/SDL_config_emscripten.h', f'{INC}/SDL2/SDL_config.h')
    shutil.copy(source('libsdl2-image') + '/SDL_image.h', f'{INC}/SDL2')
    shutil.copy(source('libsdl2-mixer') + '/include/SDL_mixer.h', f'{INC}/SDL2')
    shutil.copytree(source('freetype') + '/include', f'{INC}/freetype2')
    shutil.copytree(source('box2d') + '/include/box2d', f'{INC}/box2d')
    shutil.copytree(source('libogg') + '/include/ogg', f'{INC}/ogg')
    shutil.copytree(source('libvorbis') + '/include/vorbis', f'{INC}/vorbis')
    shutil.copy(source('sqlite3') + '/build/sqlite3.h', INC)
    with open(f'{INC}/ogg/config_types.h', 'w') as file:
        file.write('#include <stdint.h>\n' + ''.join(f'typedef {kind}{bits}_t ogg_{kind}{bits}_t;\n' for kind in ('int', 'uint') for bits in (16, 32, 64)))
    for name in ('fmt', 'nlohmann', 'imgui'):
        shutil.copytree(f'/usr/include/{name}', f'{INC}/{name}')
    open(f'{WEB}/cache/complete', 'w').close()


COMMON = (f'-target wasm32-unknown-emscripten --sysroot={SYS} -DEMSCRIPTEN -D__EMSCRIPTEN_major__=3 -D__EMSCRIPTEN_minor__=1 -D__EMSCRIPTEN_tiny__=6 '
          '-Dunix -D__unix__ -Xclang -iwithsysroot/include/compat -mllvm -combiner-global-alias-analysis=false -mllvm -disable-lsr '
          '-fwasm-exceptions -mllvm -wasm-enable-sjlj -O2 -DNDEBUG -fno-math-errno -ffp-contract=off')
OURS = (f'-std=c++20 -fno-threadsafe-statics -Isrc -Itools/web/include -isystem {INC}/SDL2 -isystem {INC}/freetype2 -isystem {INC}/imgui '
        '-Wall -Wno-invalid-offsetof -fpch-instantiate-templates -Xclang -fno-pch-timestamp')


def write_ninja():
    lines = [f'builddir = {WEB}', 'rule cc', '  command = ccache $compiler $flags -MD -MF $out.d -c $in -o $out', '  depfile = $out.d', '  deps = gcc',
             'rule pch', f'  command = clang++-19 {COMMON} {OURS} -MD -MF $out.d -x c++-header $in -o $out', '  depfile = $out.d', '  deps = gcc',
             'rule ar', '  command = rm -f $out && llvm-ar-19 rcs $out $in']

    def compile_all(name, files, flags, after=''):
        objects = []
        for file in sorted(files):
            objects.append(f'{WEB}/obj/{name}/{file.replace(SRC + "/", "")}.o')
            lines.append(f'build {objects[-1]}: cc {file}{after}')
            lines.append('  compiler = ' + ('clang-19' if file.endswith('.c') else 'clang++-19'))
            lines.append(f'  flags = {COMMON} {flags}')
        return objects

    libraries = []

    def library(name, files, flags):
        libraries.append(f'{LIB}/lib{name}.a')
        lines.append(f'build {libraries[-1]}: ar ' + ' '.join(compile_all(name, files, '-w ' + flags)))

    def files(top, names):
        return [file for name in names.split() for file in glob.glob(f'{top}/{name}')]

    llvm = source('llvm-toolchain-19')
    cxx = f'-Oz -std=c++23 -fno-threadsafe-statics -D_LIBCPP_BUILDING_LIBRARY -I{llvm}/libcxx/src -I{llvm}/libcxxabi/include -I{llvm}/libcxxabi/src '
    library('c++', files(f'{llvm}/libcxx/src', '*.cpp filesystem/*.cpp ryu/*.cpp'), cxx + '-DLIBCXX_BUILDING_LIBCXXABI')
    library('c++abi', [file for file in files(f'{llvm}/libcxxabi/src', '*.cpp') if 'noexception' not in file],
            cxx + '-D_LIBCXXABI_BUILDING_LIBRARY -DLIBCXXABI_NON_DEMANGLING_TERMINATE -D_LIBCXXABI_HAS_NO_THREADS')
    library('unwind', [f'{llvm}/libunwind/src/Unwind-wasm.c'],
            f'-D_LIBUNWIND_HAS_NO_THREADS -D_LIBUNWIND_HIDE_SYMBOLS -I{llvm}/libunwind/include -I{llvm}/libunwind/src')
    system_libraries, libraries[:] = list(libraries), []

    sdl = source('libsdl2')
    folders = '''. atomic audio audio/disk audio/dummy audio/emscripten cpuinfo dynapi events file filesystem/emscripten haptic haptic/dummy joystick
      joystick/dummy joystick/emscripten joystick/virtual libm loadso/dlopen locale locale/emscripten misc misc/emscripten power power/emscripten render
      render/opengles2 render/software sensor sensor/dummy stdlib thread thread/generic timer timer/unix video video/dummy video/emscripten video/yuv2rgb'''
    library('SDL2', files(f'{sdl}/src', ' '.join(f'{folder}/*.c' for folder in folders.split())), f'-I{INC}/SDL2 -I{sdl}/src')
    image = source('libsdl2-image')
    library('SDL2_image', files(image, 'IMG*.c'), f'-I{INC}/SDL2 -DUSE_STBIMAGE -DLOAD_PNG -DLOAD_JPG -DLOAD_SVG -DSDL_IMAGE_SAVE_PNG=1 -DSDL_IMAGE_SAVE_JPG=0')
    mixer = source('libsdl2-mixer')
    library('SDL2_mixer', files(f'{mixer}/src', '*.c codecs/*.c'), f'-I{INC}/SDL2 -I{mixer}/src -I{mixer}/src/codecs -DMUSIC_WAV')
    library('vorbis', files(source('libogg') + '/src', 'bitwise.c framing.c') + [
        file for file in files(source('libvorbis') + '/lib', '*.c') if os.path.basename(file) not in ('barkmel.c', 'psytune.c', 'tone.c', 'vorbisenc.c')],
        '-I' + source('libvorbis') + '/lib')
    letters = source('freetype')
    library('freetype', files(f'{letters}/src', '''autofit/autofit.c base/ftbase.c base/ftbbox.c base/ftbitmap.c base/ftdebug.c base/ftglyph.c base/ftinit.c
      base/ftmm.c base/ftstroke.c base/ftsynth.c base/ftsystem.c cff/cff.c gzip/ftgzip.c psaux/psaux.c pshinter/pshinter.c psnames/psnames.c raster/raster.c
      sdf/sdf.c sfnt/sfnt.c smooth/smooth.c truetype/truetype.c type1/type1.c'''), f'-I{letters}/include -DFT2_BUILD_LIBRARY')
    library('sqlite3', [source('sqlite3') + '/build/sqlite3.c'], '-DSQLITE_OMIT_LOAD_EXTENSION -DSQLITE_THREADSAFE=0')
    box2d = source('box2d')
    library('box2d', glob.glob(f'{box2d}/src/**/*.cpp', recursive=True), f'-std=c++17 -I{box2d}/src')
    library('fmt', files(source('fmtlib') + '/src', 'format.cc os.cc'), '-std=c++20')
    library('imgui', files(source('imgui'), 'imgui*.cpp misc/cpp/*.cpp'), f'-std=c++17 -I{INC}/imgui')

    header = f'{WEB}/obj/precompiled.pch'
    lines.append(f'build {header}: pch src/engine/Precompiled.h')
    ours = [f'src/{main}.cpp']
    for part in ('engine', 'frameworks', 'TDFramework', folder):
        ours += glob.glob(f'src/{part}/**/*.cpp', recursive=True)
    objects = compile_all('ours', ours, f'{OURS} -include-pch {header}', f' | {header}') + compile_all('ours', ['tools/web/glue.c'], '')
    lines.append(f'build {game}: phony ' + ' '.join(objects + libraries + system_libraries))
    with open(f'{WEB}/{game}.ninja', 'w') as file:
        file.write('\n'.join(lines) + '\n')
    return objects, libraries


def link(objects, libraries):
    for name in ('c++', 'c++abi', 'unwind'):
        for ending in ('-except', '-noexcept'):  # as emscripten calls them
            shutil.copy(f'{LIB}/lib{name}.a', f'{LIB}/lib{name}{ending}.a')
    page, assets = f'{WEB}/{game}', f'{WEB}/assets/{game}'
    shutil.rmtree(assets, ignore_errors=True)
    for name in ('common', asset_folder):
        shutil.copytree(f'assets/{name}', f'{assets}/{name}')
    os.makedirs(f'{assets}/common/fonts', exist_ok=True)
    for font in glob.glob('/usr/share/fonts/*/dosis/Dosis-ExtraBold.*'):
        shutil.copy(font, f'{assets}/common/fonts')
    os.makedirs(page, exist_ok=True)
    with open(f'{EMSCRIPTEN}/.emscripten') as old, open(f'{WEB}/emscripten.cfg', 'w') as new:
        new.write(old.read().replace("'14'", "'19'"))
    with open(f'{WEB}/objects.txt', 'w') as file:
        file.write('\n'.join(objects + libraries))
    run(['em++', '-O2', '-fwasm-exceptions', '-sSUPPORT_LONGJMP=wasm', f'@{WEB}/objects.txt', '-lidbfs.js', '-sMAX_WEBGL_VERSION=2', '-sMIN_WEBGL_VERSION=2',
         '-sALLOW_MEMORY_GROWTH=1', '-sINITIAL_MEMORY=128MB', '-sTOTAL_STACK=4MB', '-sEXPORTED_RUNTIME_METHODS=FS,IDBFS,addRunDependency,removeRunDependency',
         '-sDEFAULT_LIBRARY_FUNCS_TO_INCLUDE=$autoResumeAudioContext,$dynCall', '--preload-file', f'{assets}@/assets', '-o', f'{page}/game.js'],
        env={**os.environ, 'EM_CONFIG': os.path.abspath(f'{WEB}/emscripten.cfg'), 'EM_CACHE': os.path.abspath(f'{WEB}/cache'), 'NODE_PATH': '/usr/share/nodejs'})
    with open('tools/web/index.html') as old, open(f'{page}/index.html', 'w') as new:
        new.write(old.read().replace('GAME', game.capitalize()))
    print(f'{page}/index.html is ready. It needs a web server: python3 -m http.server -d {page}')


install()
fetch_sources()
make_sysroot()
built = write_ninja()
run(['ninja', '-f', f'{WEB}/{game}.ninja', '-j', os.environ.get('JOBS', str(os.cpu_count())), game],
    env={**os.environ, 'CCACHE_SLOPPINESS': 'pch_defines,time_macros'})
link(*built)
