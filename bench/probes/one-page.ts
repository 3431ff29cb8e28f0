/*
 * Prints the moment at which a bare host has loaded the given page, then quits.
 */
import { startBareHost } from './bare-host';

const { app, windows } = (await startBareHost(import.meta.dirname)).runtime;
const window = windows.create({ size: { width: 1540, height: 800 } });
window.show();
await window.page.load(process.argv[2]!);
console.log(Date.now());
app.quit();
