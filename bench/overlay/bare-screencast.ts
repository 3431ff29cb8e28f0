/*
 * Opens `PAGE` in a browser of its own and decodes each full-size frame of its screencast, as the
 * floor for an overlay's cost. The browser's root session creates the page and attaches to it, and
 * the page's child session sets the size and carries the frames. The caller gets the page once the
 * first such frame is decoded, and must dispose of it to end the browser and delete its profile.
 */
import { mkdtempDisposableSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { FrameDecoder, readPng } from '@corvantile/platform/overlay/png';
import { BrowserProcess } from '@corvantile/platform/runtime/browser-host/browser/browser-process';
import { findBrowser } from '@corvantile/platform/runtime/browser-host/browser/find-browser';
import {
  DEFAULT_SCREENS,
  launchArguments,
} from '@corvantile/platform/runtime/browser-host/browser/launch-arguments';
import { processesMentioning } from '../../e2e/harness/processes';
import { PAGE, SIZE } from './page';

export interface DrawnPage {
  evaluate(source: string): Promise<unknown>;
  /** All the processes whose work counts. */
  pids(): number[];
}

/** The cheapest way to a page's pixels: a browser's screencast, decoded in this process and shown nowhere. */
export async function startBareScreencast(): Promise<DrawnPage & AsyncDisposable> {
  // The folder's unique path is also the mark by which `pids` finds the browser's processes.
  const profile = mkdtempDisposableSync(join(tmpdir(), 'corvantile-'));
  const args = launchArguments({
    profileFolder: profile.path,
    headlessScreens: DEFAULT_SCREENS,
    hardwareAcceleration: false,
    isOffscreen: true,
    switches: {},
  });
  const browser = new BrowserProcess(findBrowser()!, args, { env: process.env, patience: 3 });
  const url = `data:text/html,${encodeURIComponent(PAGE)}`;
  const { targetId } = await browser.root.send('Target.createTarget', {
    url,
    newWindow: true,
    width: 100,
    height: 100,
  });
  const { sessionId } = await browser.root.send('Target.attachToTarget', { targetId, flatten: true });
  const page = browser.root.child(sessionId);
  await page.send('Emulation.setDeviceMetricsOverride', { ...SIZE, deviceScaleFactor: 1, mobile: false });
  // A background with alpha 0 keeps the page see-through, as an overlay is.
  await page.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } });

  const decoder = new FrameDecoder();
  await new Promise<void>((hasFrame) => {
    page.on('Page.screencastFrame', (frame) => {
      // The browser holds back further frames until earlier ones are acknowledged, so this comes
      // before the size check that may skip a frame. The `sessionId` here numbers the screencast
      // frame and is not the page's session.
      page.post('Page.screencastFrameAck', { sessionId: frame.sessionId });
      const png = readPng(Buffer.from(frame.data, 'base64'));
      if (png.width !== SIZE.width || png.height !== SIZE.height) return;
      decoder.decode(png, () => {});
      // Only the first call settles the promise, while later frames are still decoded and so still
      // cost time.
      hasFrame();
    });
    page.post('Page.startScreencast', { format: 'png' });
  });
  return {
    evaluate: (source) => page.evaluate(source),
    pids: () => [process.pid, ...processesMentioning(profile.path).map(({ pid }) => pid)],
    async [Symbol.asyncDispose]() {
      // The browser writes to its profile while it runs, so it has to close first.
      await browser.close();
      profile.remove();
    },
  };
}
