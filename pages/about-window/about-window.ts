/*
 * Shows the app's version and lets the user create a log archive or copy the version, with a
 * notice on the outcome.
 */
import { bridge, byId, connectCloseButton, onClick } from '../local-page/local-page';

const VERSION_DELAY_MS = 200;

function showNotice(text: string, kind: 'plain' | 'error' = 'plain'): void {
  Object.assign(byId('notice'), { textContent: text, className: kind });
}

async function createLogs(): Promise<void> {
  showNotice('Creating archive ...');
  try {
    // Thrown into the catch below, so that a missing bridge shows the same notice as a failed
    // call.
    if (!bridge) throw new Error('no bridge');
    await bridge.logsService.createLogs();
    showNotice('Creating archive ... Done');
  } catch {
    showNotice('Internal error.', 'error');
  }
}

function copyVersion(): void {
  void bridge?.copyToClipboard(bridge.version ?? '');
  showNotice('App version copied to clipboard.');
}

connectCloseButton();
onClick('create-logs', createLogs);
onClick('copy-version', copyVersion);
// Without a bridge or version the description stays as it is.
setTimeout(() => {
  if (bridge?.version) byId('description').textContent = `Version: ${bridge.version}`;
}, VERSION_DELAY_MS);
