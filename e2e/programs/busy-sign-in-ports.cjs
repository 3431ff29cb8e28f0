// Preloaded into an app: it finds every fixed port taken, while stories beside it can still use them.
const { Server } = require('node:net');

const { listen } = Server.prototype;
Server.prototype.listen = function (port, ...rest) {
  if (typeof port !== 'number' || port === 0) return listen.call(this, port, ...rest);
  process.nextTick(() => this.emit('error', Object.assign(new Error('port taken'), { code: 'EADDRINUSE' })));
  return this;
};
