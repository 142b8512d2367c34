#!/usr/bin/env python3
"""Builds the page that plays a game in a phone's browser: tools/web/build.py [quillora|tarnholm].

It lies in build/page/site/quillora/ and can be put on any web server as it is. JOBS=3 leaves the machine to others."""
import glob, hashlib, os, sys

import libraries
from libraries import COMMON, EMSCRIPTEN, HOME, INCLUDE

GAMES = {'quillora': ('main', 'game', 'game'), 'tarnholm': ('main_tarnholm', 'hexgame', 'hexgame')}
LAYERS = {'engine': 'engine', 'core': 'frameworks/core', 'combat': 'TDFramework', 'ui': 'frameworks/ui'}
TOP = os.path.dirname(os.path.abspath(__file__)) + '/../..'
PAGE = 'build/page'

OURS = (f'-std=c++20 -fno-threadsafe-statics -Isrc -Itools/web/include -isystem {INCLUDE}/SDL2 -isystem {INCLUDE}/freetype2 '
        f'-isystem {INCLUDE}/imgui -Wall -Wno-invalid-offsetof')
LINK = ('em++ -O2 --emit-symbol-map -fwasm-exceptions -sSUPPORT_LONGJMP=wasm -sMAX_WEBGL_VERSION=2 -sMIN_WEBGL_VERSION=2 -sALLOW_MEMORY_GROWTH=1 '
        '-sINITIAL_MEMORY=64MB -sTOTAL_STACK=4MB -sENVIRONMENT=web,worker -sEXPORTED_RUNTIME_METHODS=FS,ENV,HEAPU8,ccall,addRunDependency,removeRunDependency '
        "'-sDEFAULT_LIBRARY_FUNCS_TO_INCLUDE=$$autoResumeAudioContext,$$dynCall' -sFORCE_FILESYSTEM=1")


def write(path, text):
    """Leaves a file with the same text alone, so that nothing made from it is built again."""
    if not os.path.exists(path) or open(path).read() != text:
        os.makedirs(os.path.dirname(path), exist_ok=True)
        with open(path, 'w') as file:
            file.write(text)


def batches(name, folder, headers):
    """Sources that are compiled together, in the same batches as in cmake/Toolbox.cmake, which explains them."""
    together, number = [], 0
    for source in (sources := sorted(glob.glob(f'src/{folder}/**/*.cpp', recursive=True))):
        together.append(source)
        is_end = len(together) > 2 and hashlib.md5(source.encode()).hexdigest()[0] in '0123'
        if len(together) == 5 or is_end or source == sources[-1]:
            path = f'{PAGE}/batches/{name}_{number}.cpp'
            write(path, ''.join(f'#include "{os.path.relpath(part, os.path.dirname(path))}"\n' for part in [headers, *together]))
            yield path
            together, number = [], number + 1


def write_ninja(game, system_libraries):
    main, folder, asset_folder = GAMES[game]
    sources = [f'src/{main}.cpp', 'tools/web/glue.c']
    for name, layer in LAYERS.items():
        sources += batches(name, layer, 'src/engine/Precompiled.h')
    sources += batches(folder, folder, f'cmake/{game}_headers.h')
    assets = [file for name in ('common', asset_folder) for file in sorted(glob.glob(f'assets/{name}/**/*', recursive=True)) if os.path.isfile(file)]
    assets = [file for file in assets if not file.startswith('assets/common/fonts/')] + glob.glob('/usr/share/fonts/*/dosis/Dosis-ExtraBold.*')
    write(f'{PAGE}/{game}-assets.txt', '\n'.join(assets))

    with open(f'{EMSCRIPTEN}/.emscripten') as settings:
        write(f'{PAGE}/emscripten.cfg', settings.read().replace("'14'", "'19'"))
    lines = [f'builddir = {PAGE}',
             'rule compile', f'  command = ccache $compiler {COMMON} $flags -MD -MF $out.d -c $in -o $out', '  depfile = $out.d', '  deps = gcc',
             'rule link', f'  command = EM_CONFIG={os.path.abspath(PAGE)}/emscripten.cfg EM_CACHE={HOME}/cache NODE_PATH=/usr/share/nodejs {LINK} @$out.rsp -o $out',
             '  rspfile = $out.rsp', '  rspfile_content = $in_newline',
             'rule pack', f'  command = {sys.executable} tools/web/pack.py {game}']
    objects = []
    for source in sources:
        objects.append(f'{PAGE}/obj/{os.path.basename(source)}.o')
        is_c = source.endswith('.c')
        lines += [f'build {objects[-1]}: compile {source}', f'  compiler = {"clang-19" if is_c else "clang++-19"}', f'  flags = {"" if is_c else OURS}']
    lines.append(f'build {PAGE}/{game}.js | {PAGE}/{game}.wasm: link {" ".join(objects + system_libraries)}')
    inputs = [f'{PAGE}/{game}.js', f'{PAGE}/{game}.wasm', f'{PAGE}/{game}-assets.txt', 'tools/web/pack.py', *glob.glob('tools/web/page/*'), *assets]
    lines.append(f'build {PAGE}/site/{game}/index.html: pack {" ".join(file.replace(" ", "$ ") for file in inputs)}')
    write(f'{PAGE}/{game}.ninja', '\n'.join(lines) + '\n')


if __name__ == '__main__':
    os.chdir(TOP)
    game = sys.argv[1] if len(sys.argv) > 1 else 'quillora'
    write_ninja(game, libraries.prepare())
    os.environ.update(CCACHE_BASEDIR=os.getcwd(), CCACHE_NOHASHDIR='1')
    libraries.ninja(f'{PAGE}/{game}.ninja', f'{PAGE}/site/{game}/index.html')
