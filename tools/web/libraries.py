"""Makes what a page's program is built with, from Debian's source packages: the C++ library and those of the engine.

Debian's emscripten is too old for our C++, so clang 19 compiles, with its own libc++ and emscripten's C library.
It lies in the user's cache folder, for all checkouts."""
import fcntl, glob, hashlib, os, re, shutil, subprocess

EMSCRIPTEN = '/usr/share/emscripten'
HOME = os.path.join(os.environ.get('XDG_CACHE_HOME') or os.path.expanduser('~/.cache'), 'quillora/page')
SOURCES, SYSTEM = HOME + '/src', HOME + '/cache/sysroot'
INCLUDE, LIB = SYSTEM + '/include', SYSTEM + '/lib/wasm32-emscripten'
NEEDED = 'libsdl2 libsdl2-image freetype sqlite3 box2d libogg libvorbis fmtlib imgui'.split()
FOR_CXX = ('libcxx/include', 'libcxx/src', 'libcxx/vendor', 'libcxxabi/include', 'libcxxabi/src', 'libunwind/include', 'libunwind/src')

COMMON = (f'-target wasm32-unknown-emscripten --sysroot={SYSTEM} -DEMSCRIPTEN -D__EMSCRIPTEN_major__=3 -D__EMSCRIPTEN_minor__=1 '
          '-D__EMSCRIPTEN_tiny__=6 -Dunix -D__unix__ -Xclang -iwithsysroot/include/compat -mllvm -combiner-global-alias-analysis=false '
          '-mllvm -disable-lsr -fwasm-exceptions -mllvm -wasm-enable-sjlj -O2 -DNDEBUG -fno-math-errno -ffp-contract=off')


def run(command, **more):
    subprocess.run(command, shell=isinstance(command, str), check=True, **more)


def ninja(file, target):
    run(['ninja', '--quiet', '-f', file, '-j', os.environ.get('JOBS') or str(os.cpu_count()), target])


def source(name):
    return sorted(d for d in glob.glob(f'{SOURCES}/{name}[-_][0-9]*') if os.path.isdir(d))[0]


def fetch_sources():
    if os.path.exists(f'{SOURCES}/complete'):
        return
    shutil.rmtree(SOURCES, ignore_errors=True)
    os.makedirs(f'{SOURCES}/lists/partial')
    os.makedirs(f'{SOURCES}/places')
    # The system's own package sources, asked for source packages.
    for place in glob.glob('/etc/apt/sources.list') + glob.glob('/etc/apt/sources.list.d/debian*'):
        with open(place) as old, open(f'{SOURCES}/places/{os.path.basename(place)}'.replace('sources.list', 'main.list'), 'w') as new:
            new.write(re.sub(r'^(Types: *|)deb(?=\s)', r'\1deb-src', old.read(), flags=re.M))
    apt = ['apt-get', '-qq', '-o', 'Dir::Etc::sourcelist=/dev/null', '-o', f'Dir::Etc::sourceparts={SOURCES}/places',
           '-o', f'Dir::State::lists={SOURCES}/lists', '-o', 'APT::Sandbox::User=root']
    run([*apt, 'update'])
    run([*apt, 'source', *NEEDED], cwd=SOURCES, stdout=subprocess.DEVNULL)
    run([*apt, 'source', '--download-only', 'llvm-toolchain-19'], cwd=SOURCES)
    archive = glob.glob(f'{SOURCES}/llvm-toolchain-19_*.orig.tar.xz')[0]
    run(['tar', 'xf', archive, '--wildcards', *(f'*/{part}' for part in FOR_CXX)], cwd=SOURCES)
    os.remove(archive)
    os.makedirs(source('sqlite3') + '/build', exist_ok=True)
    run('../configure >log 2>&1 && make sqlite3.c >>log 2>&1', cwd=source('sqlite3') + '/build')
    # Only the kinds of fonts that there are today.
    run(['sed', '-i', r'/t1cid\|pfr_\|t42\|winfnt\|pcf\|bdf\|svg/d', source('freetype') + '/include/freetype/config/ftmodule.h'])
    open(f'{SOURCES}/complete', 'w').close()


def lay_out_headers():
    shutil.rmtree(f'{HOME}/cache', ignore_errors=True)
    os.makedirs(LIB)
    old = f'{EMSCRIPTEN}/cache/sysroot'
    shutil.copytree(f'{old}/include', INCLUDE)
    for file in glob.glob(f'{old}/lib/wasm32-emscripten/*.*'):
        if not os.path.basename(file).startswith(('libc++', 'libunwind')):
            shutil.copy(file, LIB)
    shutil.copy(f'{EMSCRIPTEN}/cache/sysroot_install.stamp', f'{HOME}/cache')

    shutil.rmtree(f'{INCLUDE}/c++/v1')
    llvm = source('llvm-toolchain-19')
    shutil.copytree(f'{llvm}/libcxx/include', f'{INCLUDE}/c++/v1')
    shutil.copy(f'{llvm}/libcxx/vendor/llvm/default_assertion_handler.in', f'{INCLUDE}/c++/v1/__assertion_handler')
    for file in glob.glob(f'{llvm}/libcxxabi/include/*.h'):
        shutil.copy(file, f'{INCLUDE}/c++/v1')
    with open(f'{INCLUDE}/c++/v1/__config_site', 'w') as file:
        for line in ('_LIBCPP_ABI_VERSION 2', '_LIBCPP_ABI_NAMESPACE __2', '_LIBCPP_HAS_MUSL_LIBC', '_LIBCPP_HAS_THREAD_API_PTHREAD',
                     '_LIBCPP_DISABLE_VISIBILITY_ANNOTATIONS', '_LIBCPP_HAS_NO_VENDOR_AVAILABILITY_ANNOTATIONS',
                     '_LIBCPP_HAS_NO_TIME_ZONE_DATABASE', '_LIBCPP_PSTL_BACKEND_SERIAL', '_LIBCPP_HARDENING_MODE_DEFAULT 2'):
            file.write(f'#define {line}\n')

    sdl = source('libsdl2')
    shutil.copytree(f'{sdl}/include', f'{INCLUDE}/SDL2')
    shutil.copy(f'{sdl}/include/SDL_config_emscripten.h', f'{INCLUDE}/SDL2/SDL_config.h')
    shutil.copy(source('libsdl2-image') + '/SDL_image.h', f'{INCLUDE}/SDL2')
    shutil.copytree(source('freetype') + '/include', f'{INCLUDE}/freetype2')
    shutil.copytree(source('box2d') + '/include/box2d', f'{INCLUDE}/box2d')
    shutil.copytree(source('libogg') + '/include/ogg', f'{INCLUDE}/ogg')
    shutil.copytree(source('libvorbis') + '/include/vorbis', f'{INCLUDE}/vorbis')
    shutil.copy(source('sqlite3') + '/build/sqlite3.h', INCLUDE)
    with open(f'{INCLUDE}/ogg/config_types.h', 'w') as file:
        file.write('#include <stdint.h>\n')
        file.writelines(f'typedef {kind}{bits}_t ogg_{kind}{bits}_t;\n' for kind in ('int', 'uint') for bits in (16, 32, 64))
    for name in ('fmt', 'nlohmann', 'imgui'):
        shutil.copytree(f'/usr/include/{name}', f'{INCLUDE}/{name}')


def compile_all():
    lines = [f'builddir = {HOME}', 'rule cc', '  command = $compiler $flags -c $in -o $out', 'rule ar', '  command = rm -f $out && llvm-ar-19 rcs $out $in']
    libraries = []

    def library(name, files, flags):
        objects = []
        for file in sorted(files):
            objects.append(f'{HOME}/obj/{name}/{os.path.relpath(file, SOURCES)}.o')
            compiler = 'clang-19' if file.endswith('.c') else 'clang++-19'
            lines.extend([f'build {objects[-1]}: cc {file}', f'  compiler = {compiler}', f'  flags = {COMMON} -w {flags}'])
        libraries.append(f'{LIB}/lib{name}.a')
        lines.append(f'build {libraries[-1]}: ar ' + ' '.join(objects))

    def files(top, names):
        return [file for name in names.split() for file in glob.glob(f'{top}/{name}')]

    llvm = source('llvm-toolchain-19')
    cxx = f'-Oz -std=c++23 -fno-threadsafe-statics -D_LIBCPP_BUILDING_LIBRARY -I{llvm}/libcxx/src -I{llvm}/libcxxabi/include -I{llvm}/libcxxabi/src '
    library('c++', files(f'{llvm}/libcxx/src', '*.cpp filesystem/*.cpp ryu/*.cpp'), cxx + '-DLIBCXX_BUILDING_LIBCXXABI')
    library('c++abi', [file for file in files(f'{llvm}/libcxxabi/src', '*.cpp') if 'noexception' not in file],
            cxx + '-D_LIBCXXABI_BUILDING_LIBRARY -DLIBCXXABI_NON_DEMANGLING_TERMINATE -D_LIBCXXABI_HAS_NO_THREADS')
    library('unwind', [f'{llvm}/libunwind/src/Unwind-wasm.c'],
            f'-D_LIBUNWIND_HAS_NO_THREADS -D_LIBUNWIND_HIDE_SYMBOLS -I{llvm}/libunwind/include -I{llvm}/libunwind/src')

    sdl = source('libsdl2')
    folders = '''. atomic audio audio/disk audio/dummy audio/emscripten cpuinfo dynapi events file filesystem/emscripten haptic haptic/dummy joystick
      joystick/dummy joystick/emscripten joystick/virtual libm loadso/dlopen locale locale/emscripten misc misc/emscripten power power/emscripten render
      render/opengles2 render/software sensor sensor/dummy stdlib thread thread/generic timer timer/unix video video/dummy video/emscripten video/yuv2rgb'''
    library('SDL2', files(f'{sdl}/src', ' '.join(f'{folder}/*.c' for folder in folders.split())), f'-I{INCLUDE}/SDL2 -I{sdl}/src')
    library('SDL2_image', files(source('libsdl2-image'), 'IMG*.c'),
            f'-I{INCLUDE}/SDL2 -DUSE_STBIMAGE -DLOAD_PNG -DLOAD_JPG -DLOAD_SVG -DSDL_IMAGE_SAVE_PNG=1 -DSDL_IMAGE_SAVE_JPG=0')
    unused = ('barkmel.c', 'psytune.c', 'tone.c', 'vorbisenc.c')
    vorbis = [file for file in files(source('libvorbis') + '/lib', '*.c') if os.path.basename(file) not in unused]
    library('vorbis', files(source('libogg') + '/src', 'bitwise.c framing.c') + vorbis, '-I' + source('libvorbis') + '/lib')
    letters = source('freetype')
    library('freetype', files(f'{letters}/src', '''autofit/autofit.c base/ftbase.c base/ftbbox.c base/ftbitmap.c base/ftdebug.c base/ftglyph.c base/ftinit.c
      base/ftmm.c base/ftstroke.c base/ftsynth.c base/ftsystem.c cff/cff.c gzip/ftgzip.c psaux/psaux.c pshinter/pshinter.c psnames/psnames.c raster/raster.c
      sdf/sdf.c sfnt/sfnt.c smooth/smooth.c truetype/truetype.c type1/type1.c'''), f'-I{letters}/include -DFT2_BUILD_LIBRARY')
    library('sqlite3', [source('sqlite3') + '/build/sqlite3.c'], '-DSQLITE_OMIT_LOAD_EXTENSION -DSQLITE_THREADSAFE=0')
    box2d = source('box2d')
    library('box2d', glob.glob(f'{box2d}/src/**/*.cpp', recursive=True), f'-std=c++17 -I{box2d}/src')
    library('fmt', files(source('fmtlib') + '/src', 'format.cc os.cc'), '-std=c++20')
    library('imgui', files(source('imgui'), 'imgui*.cpp misc/cpp/*.cpp'), f'-std=c++17 -I{INCLUDE}/imgui')

    with open(f'{HOME}/libraries.ninja', 'w') as file:
        file.write('\n'.join([*lines, 'build all: phony ' + ' '.join(libraries)]) + '\n')
    ninja(f'{HOME}/libraries.ninja', 'all')
    for name in ('c++', 'c++abi', 'unwind'):
        for ending in ('-except', '-noexcept'):  # as emscripten calls them
            shutil.copy(f'{LIB}/lib{name}.a', f'{LIB}/lib{name}{ending}.a')
    shutil.rmtree(f'{HOME}/obj')


def prepare():
    """Answers the libraries to link; emscripten adds those of the system."""
    os.makedirs(HOME, exist_ok=True)
    with open(__file__, 'rb') as recipe, open(f'{HOME}/lock', 'w') as lock:
        fcntl.flock(lock, fcntl.LOCK_EX)
        complete = f'{HOME}/cache/complete-{hashlib.sha256(recipe.read()).hexdigest()[:12]}'
        if not os.path.exists(complete):
            print("Building the page's libraries; that is done once", flush=True)
            fetch_sources()
            lay_out_headers()
            compile_all()
            open(complete, 'w').close()
    return [f'{LIB}/lib{name}.a' for name in 'SDL2 SDL2_image vorbis freetype sqlite3 box2d fmt imgui'.split()]
