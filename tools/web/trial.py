"""What the checks of the pages share."""
import os, re, subprocess, time

results = []


def expect(holds, what):
    results.append(bool(holds))
    print(f'{"ok    " if holds else "FAILED"} {what}', flush=True)


def wait_until(holds, tries=100):
    for _ in range(tries):
        if holds():
            return True
        time.sleep(0.1)
    return False


def serve(name, port='0'):
    """As players do it, at any free port; answers the server and its port."""
    play = os.path.dirname(os.path.abspath(__file__)) + '/../../play'
    command = [play, *([] if name == 'quillora' else [name]), '--phone', port]
    server = subprocess.Popen(command, stdout=subprocess.PIPE, text=True)
    for line in server.stdout:
        if found := re.search(r'http://[\d.]+:(\d+)/', line):
            return server, found[1]
    raise RuntimeError(f'{" ".join(command)} ended with {server.wait()}')
