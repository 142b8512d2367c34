// What this browser lacks to play, in a sentence. Old ones can't even read the page's other scripts.
var lack = (function () {
  if (!window.WebAssembly) return 'This browser can\'t run the game: it is too old, or its security settings forbid it. Please try another one.';
  if (!WebAssembly.Tag || !window.DecompressionStream || !window.WebGL2RenderingContext) {
    return 'This browser is too old for the game. Please update it, or try another one.';
  }
  var graphics = document.createElement('canvas').getContext('webgl2');
  if (!graphics) return 'This browser can\'t draw the game right now. Restart your phone, or try another browser.';
  graphics.getExtension('WEBGL_lose_context').loseContext();
  return '';
})();
if (lack) {
  document.querySelector('#cover p').textContent = lack;
  document.getElementById('bar').hidden = true;
}
