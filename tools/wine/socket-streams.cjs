// Node under Wine cannot use a pipe to a Linux process: this gives it a socket as its input and output.
if (require('node:worker_threads').isMainThread) {
  const socket = require('node:net').connect(Number(process.env.STREAMS_PORT), '127.0.0.1');
  socket.setNoDelay();
  for (const name of ['stdin', 'stdout']) Object.defineProperty(process, name, { value: socket });
}
