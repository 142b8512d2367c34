#!/usr/bin/env python3
"""Serves a built page in the local network and shows its address: tools/web/serve.py quillora|tarnholm [PORT]"""
import functools, http.client, http.server, io, os, re, socket, subprocess, sys

PORT = 8000  # of both games: browsers keep what they share by address, so that never changes
SITE = os.path.dirname(os.path.abspath(__file__)) + '/../../build/page/site'


class Handler(http.server.SimpleHTTPRequestHandler):
    """Sends the packed .gz file wherever there is one."""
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

    def send_head(self):
        """Messengers look for the picture of a page only if they are told its whole address."""
        if not self.path.endswith('/') or not os.path.exists(page := self.translate_path(self.path) + 'index.html'):
            return super().send_head()
        address = f'http://{local_address()}:{self.server.server_port}/{os.path.basename(os.path.dirname(page))}'
        with open(page) as file:
            text = file.read().replace('"preview.jpg"', f'"{address}/preview.jpg"').encode()
        self.send_response(200)
        self.send_header('Content-Type', 'text/html')
        self.send_header('Content-Length', len(text))
        self.end_headers()
        return io.BytesIO(text)

    def log_message(self, *ignored):
        pass


def local_address():
    """This machine's address in the local network. Connecting such a socket sends nothing."""
    with socket.socket(socket.AF_INET, socket.SOCK_DGRAM) as card:
        try:
            card.connect(('192.0.2.1', 9))
            return card.getsockname()[0]
        except OSError:
            return '127.0.0.1'


def open_server(port=0):
    """At any free port if none is given."""
    return http.server.ThreadingHTTPServer(('', port), functools.partial(Handler, directory=SITE))


def is_served(game, port):
    """Whether another run of this script serves the page already, as it is built now."""
    asked = http.client.HTTPConnection('127.0.0.1', port, timeout=5)
    try:
        asked.request('GET', f'/{game}/index.html')
        with open(f'{SITE}/{game}/index.html', 'rb') as page:
            return asked.getresponse().read() == page.read()
    except (OSError, http.client.HTTPException):
        return False
    finally:
        asked.close()


if __name__ == '__main__':
    game = sys.argv[1]
    port, server = int(sys.argv[2]) if len(sys.argv) > 2 else PORT, None
    try:
        server = open_server(port)
        port = server.server_port
    except OSError as error:
        if not is_served(game, port):
            sys.exit(f'Port {port}: {error.strerror}. Another program has it, or another copy of these games. "--phone {port + 10}" takes another port, '
                     'where everybody begins a new game: browsers keep saved games by address.')
    address = f'http://{local_address()}:{port}/{game}/'
    subprocess.run(['qrencode', '-t', 'UTF8', '-m', '2', address], check=False)
    end = 'until you press Ctrl+C here' if server else 'as long as the "./play --phone" runs that serves it already'
    print(f'{game.capitalize()} plays on every phone in this network at\n\n  {address}\n\n{end}.', flush=True)
    try:
        if server:
            server.serve_forever()
    except KeyboardInterrupt:
        print()
