// A small web app, as somebody writes it who knows nothing but the bridge. It calls `windowInitialize` on every load.

const desktop = globalThis.__DESKTOP__BRIDGE__;
const { eventBus } = desktop;
const settings = desktop.settingsV2();
const notifications = [];
let navigations = 0;

function showPath() {
  document.querySelector('#path').textContent = location.pathname;
}

// The address changes without a load, so the count in `navigations` lives on and the path has to
// be redrawn by hand. A `WINDOW_RELOAD` loads the page anew, and both lists start empty.
eventBus.addRemoteEventListener('ON_NAVIGATE', (path) => {
  navigations++;
  history.pushState(null, '', path);
  showPath();
});
eventBus.addRemoteEventListener('WINDOW_RELOAD', (path) => {
  if (path) location.assign(path);
  else location.reload();
});
eventBus.addRemoteEventListener('USER_NOTIFICATION', ({ payload }) => notifications.push(payload?.title));

// One key for each event, `left-by-beforeunload` and `left-by-pagehide`, tells afterwards which of
// them ran.
for (const farewell of ['beforeunload', 'pagehide']) {
  addEventListener(farewell, () => {
    void settings.set(`left-by-${farewell}`, location.pathname);
    globalThis.__LOGGER__.info(`${farewell} at ${location.pathname}`);
  });
}

globalThis.app = { notifications, navigations: () => navigations };
showPath();
const lol = desktop.getGameBridge('lol');
// The ready mark waits for this promise, so a failed initialization leaves the page unmarked.
await lol.windowInitialize(globalThis.__WINDOW_TOKEN__, globalThis.__WINDOW_TYPE__);
document.body.dataset.ready = 'true';
