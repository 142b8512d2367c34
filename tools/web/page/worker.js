// Keeps the page and its parts, so that the game also starts without a network.
const name = '%GAME% %VERSION%';
const files = ['./', 'manifest.json', 'icon-192.png', 'icon-512.png', ...[...Object.values(%PARTS%), ...%SONGS%].map(part => part.file)];

self.addEventListener('install', event => {
  event.waitUntil(caches.open(name).then(cache => cache.addAll(files)).then(() => self.skipWaiting()));
});

self.addEventListener('activate', event => {
  const isOld = key => key.startsWith('%GAME% ') && key !== name;
  event.waitUntil(caches.keys().then(keys => Promise.all(keys.filter(isOld).map(key => caches.delete(key)))).then(() => self.clients.claim()));
});

// The page itself is asked for anew, since it names the newest parts; those never change. The program also goes past this cache:
// the browser's own keeps it compiled.
self.addEventListener('fetch', event => {
  if (event.request.method !== 'GET' || !event.request.url.startsWith(self.registration.scope)) return;
  const kept = () => caches.match(event.request, {ignoreSearch: true});
  const isAsked = event.request.mode === 'navigate' || event.request.url.endsWith('.wasm');
  const asked = isAsked ? fetch(event.request).catch(kept) : kept().then(found => found ?? fetch(event.request));
  event.respondWith(asked);
});
