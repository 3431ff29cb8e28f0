// The browser of a Windows program under Wine: it only hands its arguments and its debugging pipe to `serveBrowser`,
// which starts the real one on Linux.
const { Socket, connect } = require('node:net');

const socket = connect(Number(process.env.BROWSER_PORT), '127.0.0.1');
socket.setNoDelay();
socket.on('error', () => {}).on('close', () => process.exit());
socket.write(`${JSON.stringify(process.argv.slice(2))}\0`);
new Socket({ fd: 3, readable: true }).on('error', () => {}).pipe(socket);
socket.pipe(new Socket({ fd: 4, writable: true }).on('error', () => {}));
