#!/usr/bin/env python3
"""Serves a built page in the local network and shows its address: tools/web/serve.py quillora|tarnholm [PORT]"""
import functools, http.server, os, re, socket, subprocess, sys

SITE = os.path.dirname(os.path.abspath(__file__)) + '/../../build/page/site'


class Handler(http.server.SimpleHTTPRequestHandler):
    """What lies there packed as well, it sends so."""
    is_packed = False

    def translate_path(self, path):
        file = super().translate_path(path)
        self.is_packed = os.path.exists(f'{file}.gz')
        return f'{file}.gz' if self.is_packed else file

    def guess_type(self, path):
        return super().guess_type(path.removesuffix('.gz'))

    def end_headers(self):
        # Parts are named by what is in them; the page that names them is asked for anew.
        is_part = re.search(r'-[0-9a-f]{10}\.', self.path)
        self.send_header('Cache-Control', 'max-age=31536000, immutable' if is_part else 'no-cache')
        if self.is_packed:
            self.send_header('Content-Encoding', 'gzip')
        super().end_headers()

    def log_message(self, *ignored):
        pass


def local_address():
    """Of the card that other machines are reached by; nothing is sent."""
    with socket.socket(socket.AF_INET, socket.SOCK_DGRAM) as card:
        try:
            card.connect(('192.0.2.1', 9))
            return card.getsockname()[0]
        except OSError:
            return '127.0.0.1'


def open_server(port):
    handler = functools.partial(Handler, directory=SITE)
    for attempt in range(port, port + 20):
        try:
            return http.server.ThreadingHTTPServer(('', attempt), handler)
        except OSError:
            continue
    sys.exit(f'no port from {port} on is free')


if __name__ == '__main__':
    game = sys.argv[1]
    server = open_server(int(sys.argv[2]) if len(sys.argv) > 2 else 8000)
    address = f'http://{local_address()}:{server.server_port}/{game}/'
    subprocess.run(['qrencode', '-t', 'UTF8', '-m', '2', address], check=False)
    print(f'{game.capitalize()} plays on every phone in this network at\n\n  {address}\n\nuntil you press Ctrl+C here.', flush=True)
    try:
        server.serve_forever()
    except KeyboardInterrupt:
        print()
