// Wine 8 refuses the socket option, and with it every `fetch`.
require('node:net').Socket.prototype.setKeepAlive = function () {
  return this;
};
