// An installed game may have begun at this address, where its worker still keeps it. This one takes its place, and leads on to
// where the game is now, also without a network.
self.addEventListener('install', () => self.skipWaiting());
self.addEventListener('fetch', event => {
  if (event.request.url === self.registration.scope) event.respondWith(Response.redirect('%FIRST%/'));
});
