"""A headless Chromium that shows a page as a phone would, driven through its debugging pipe."""
import base64, json, os, subprocess, time


class Browser:
    """The profile is a folder that keeps what a phone's browser would keep between two visits."""

    def __init__(self, profile, size=(412, 915), density=2.625, slower=1):
        self.size, self.density, self.slower = size, density, slower
        to_browser, from_browser = os.pipe(), os.pipe()

        def connect():  # it reads from 3 and writes to 4
            spare = [os.dup2(to_browser[0], 20), os.dup2(from_browser[1], 21)]
            os.dup2(spare[0], 3), os.dup2(spare[1], 4)

        self.process = subprocess.Popen(
            ['chromium', '--headless=new', '--no-sandbox', '--remote-debugging-pipe', f'--user-data-dir={profile}', '--use-angle=swiftshader',
             '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist', '--disable-component-update', '--no-first-run', 'about:blank'],
            preexec_fn=connect, close_fds=False, env={**os.environ, 'TMPDIR': profile}, stdout=subprocess.DEVNULL, stderr=subprocess.DEVNULL)
        os.close(to_browser[0]), os.close(from_browser[1])
        self.writer, self.reader, self.received = os.fdopen(to_browser[1], 'wb', 0), os.fdopen(from_browser[0], 'rb', 0), b''
        self.last, self.session, self.log, self.printed, self.errors = 0, None, [], [], []

    def ask(self, method, **parameters):
        self.last += 1
        message = {'id': self.last, 'method': method, 'params': parameters}
        if self.session:
            message['sessionId'] = self.session
        self.writer.write(json.dumps(message).encode() + b'\0')
        while True:
            answer = self.read()
            if answer.get('id') == message['id']:
                if 'error' in answer:
                    raise RuntimeError(f'{method}: {answer["error"]}')
                return answer['result']

    def read(self):
        while b'\0' not in self.received:
            piece = self.reader.read(1 << 20)
            if not piece:
                raise RuntimeError('the browser has ended')
            self.received += piece
        text, _, self.received = self.received.partition(b'\0')
        message = json.loads(text)
        about = message.get('params', {})
        if message.get('method') == 'Runtime.consoleAPICalled':
            self.log.append(' '.join(str(part.get('value', part.get('description', ''))) for part in about['args']))
            if about['type'] == 'log':
                self.printed.append(self.log[-1])
            if about['type'] == 'error':
                self.errors.append(self.log[-1])
        elif message.get('method') == 'Tracing.dataCollected':
            self.trace += about['value']
        elif message.get('method') == 'Tracing.tracingComplete':
            self.is_traced = True
        elif message.get('method') == 'Runtime.exceptionThrown':
            details = about['exceptionDetails']
            self.errors.append(details.get('exception', {}).get('description') or details['text'])
        return message

    def open(self, address, script=None, is_watched=False, is_profiled=False):
        """The script runs before the page's own."""
        self.session = None
        self.target = self.ask('Target.createTarget', url='about:blank')['targetId']
        self.session = self.ask('Target.attachToTarget', targetId=self.target, flatten=True)['sessionId']
        for domain in ('Runtime', 'Page'):
            self.ask(f'{domain}.enable')
        self.turn(0)
        self.ask('Emulation.setTouchEmulationEnabled', enabled=True, maxTouchPoints=5)
        self.ask('Emulation.setCPUThrottlingRate', rate=self.slower)
        if script:
            self.ask('Page.addScriptToEvaluateOnNewDocument', source=script)
        if is_profiled:
            self.ask('Profiler.enable')
            self.ask('Profiler.setSamplingInterval', interval=500)
            self.ask('Profiler.start')
        if is_watched:
            self.trace, self.is_traced = [], False
            categories = ['blink.user_timing', 'devtools.timeline', 'disabled-by-default-devtools.timeline']
            self.ask('Tracing.start', traceConfig={'includedCategories': categories, 'excludedCategories': ['*']})
        self.ask('Page.navigate', url=address)

    def end_profile(self):
        """The profile since `open`: which functions the page was in."""
        return self.ask('Profiler.stop')['profile']

    def end_watch(self):
        """The browser's trace since `open`."""
        self.ask('Tracing.end')
        while not self.is_traced:
            self.read()
        return self.trace

    def close_page(self):
        target, self.session = self.target, None
        self.ask('Target.closeTarget', targetId=target)

    def evaluate(self, expression):
        result = self.ask('Runtime.evaluate', expression=expression, awaitPromise=True, returnByValue=True)
        if 'exceptionDetails' in result:
            raise RuntimeError(result['exceptionDetails'].get('exception', {}).get('description'))
        return result['result'].get('value')

    def wait(self, expression, seconds):
        """Waits until the expression is true; false if it isn't in time."""
        end = time.monotonic() + seconds
        while time.monotonic() < end:
            try:
                if self.evaluate(expression):
                    return True
            except RuntimeError as error:
                if 'navigated' not in str(error) and 'context' not in str(error):
                    raise  # the others only mean that the page is being loaded anew
            time.sleep(0.1)
        return False

    def touch(self, *points, seconds=0.1):
        """Touches all these points of the page at once."""
        self.ask('Input.dispatchTouchEvent', type='touchStart', touchPoints=[{'x': x, 'y': y, 'id': i} for i, (x, y) in enumerate(points)])
        time.sleep(seconds)
        self.ask('Input.dispatchTouchEvent', type='touchEnd', touchPoints=[])

    def drag(self, start, end, seconds=0.4):
        self.ask('Input.dispatchTouchEvent', type='touchStart', touchPoints=[{'x': start[0], 'y': start[1]}])
        for step in range(1, 11):
            time.sleep(seconds / 10)
            x, y = (a + (b - a) * step / 10 for a, b in zip(start, end))
            self.ask('Input.dispatchTouchEvent', type='touchMove', touchPoints=[{'x': x, 'y': y}])
        time.sleep(0.1)
        self.ask('Input.dispatchTouchEvent', type='touchEnd', touchPoints=[])

    def turn(self, angle):
        """Turns the phone: 0 is upright, 90 with its top to the left, 270 to the right."""
        width, height = self.size if angle % 180 == 0 else reversed(self.size)
        kind = {0: 'portraitPrimary', 90: 'landscapePrimary', 270: 'landscapeSecondary'}[angle]
        self.ask('Emulation.setDeviceMetricsOverride', width=width, height=height, deviceScaleFactor=self.density, mobile=True,
                 screenOrientation={'type': kind, 'angle': angle})

    def press_back(self):
        """Presses a mouse's back button, which works like a phone's back key."""
        for type in ('mousePressed', 'mouseReleased'):
            self.ask('Input.dispatchMouseEvent', type=type, button='back', x=1, y=1, clickCount=1)

    def look_away(self, seconds):
        """Shows another tab for so long."""
        session, self.session = self.session, None
        other = self.ask('Target.createTarget', url='about:blank')['targetId']
        time.sleep(seconds)
        self.ask('Target.activateTarget', targetId=self.target)
        self.ask('Target.closeTarget', targetId=other)
        self.session = session

    def picture(self, path):
        with open(path, 'wb') as file:
            file.write(base64.b64decode(self.ask('Page.captureScreenshot', format='png')['data']))

    def kill(self):
        self.process.kill()
        self.process.wait()

    def end(self):
        self.session = None
        try:
            self.ask('Browser.close')
        except (RuntimeError, OSError):
            pass
        try:
            self.process.wait(20)
        except subprocess.TimeoutExpired:
            self.process.kill()


class Game:
    """A game's page, and what its own driver tells of it."""

    def __init__(self, browser, address, **how):
        self.browser = browser
        browser.open(address, **how)
        if not browser.wait('window.Module && !document.getElementById("cover")', 120):
            raise RuntimeError(f'nothing was drawn: {browser.errors or browser.log}')

    def drive(self, steps):
        return self.browser.evaluate(f"Module.ccall('Drive', 'boolean', ['string'], [{json.dumps(steps)}])")

    def read(self, value):
        start = len(self.browser.printed)
        if not self.drive(f'print {value}'):
            return None  # there is no such thing now
        text = '\n'.join(self.browser.printed[start:])
        try:
            return json.loads(text)
        except ValueError:
            return text

    def touch(self, *names):
        """Touches the first of these objects that a finger can reach."""
        for _ in range(200):
            for name in names:
                if place := self.find(name):
                    return self.browser.touch(place)
            time.sleep(0.1)
        raise RuntimeError(f'{name} can not be touched: {self.read(f"{name}.place")}')

    def find(self, name):
        """The point of the page where a finger reaches it; None if none does."""
        place = self.read(f'{name}.place')
        if not isinstance(place, list):
            return None
        return self.browser.evaluate('''(([x, y]) => {
          const {canvas} = Module, turn = new DOMMatrix(getComputedStyle(canvas.parentNode).transform);
          turn.e = turn.f = 0;
          const point = turn.transformPoint({x: (x / canvas.width - 0.5) * canvas.offsetWidth, y: (0.5 - y / canvas.height) * canvas.offsetHeight});
          return [innerWidth / 2 + point.x, innerHeight / 2 + point.y];
        })(%s)''' % place)
