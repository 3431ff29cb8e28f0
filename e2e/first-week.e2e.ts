import { existsSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { SECOND } from '@corvantile/corv-shared/common/consts/time';
import { ForwardProxy } from '@corvantile/stand-ins/kit/forward-proxy';
import { TlsReader } from '@corvantile/stand-ins/kit/tls-reader';
import { answerConsent } from '@corvantile/stand-ins/sign-in/consent';
import { PLAYER } from '@corvantile/stand-ins/sign-in/sign-in-server';
import { brokenInstaller, INSTALLER_WORK } from '@corvantile/stand-ins/update-feed/stand-in-installer';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, onTestFinished, test } from 'vitest';
import { beginStory } from './harness/begin-story';
import { installerFolder, receipt } from './harness/installers';
import { untilClientFollowed } from './harness/lol';
import { addressOpenedBy, deliverAnswer, signIn } from './harness/sign-in';
import type { Story } from './harness/story';
import { until } from './harness/until';

/** The system trusts this root, and nothing that comes with Node does. */
function trustedBySystem(rootCertificate: string): Record<string, string> {
  const file = join(tempFolder(), 'system-roots.pem');
  writeFileSync(file, rootCertificate);
  // The last one is emptied, since it would replace what the document store's client trusts.
  return {
    SSL_CERT_FILE: file,
    SSL_CERT_DIR: '',
    NODE_EXTRA_CA_CERTS: '',
    GRPC_DEFAULT_SSL_ROOTS_FILE_PATH: '',
  };
}

/** Signs in, and sees a notification and an update arrive. */
async function useServers(story: Story): Promise<void> {
  const { signIn: server, updateFeed, notifications } = story.standIns;
  // Published before the start, so the update is there whenever the app first asks.
  updateFeed.publish('1.1.0');
  await story.start();
  const page = await story.window();
  await page.ready();

  const { pathname, search } = new URL(await addressOpenedBy(story, () => page.click('#sign-in')));
  await deliverAnswer(story, await answerConsent(server.site.origin + pathname + search));
  await expect.poll(() => page.text('#account-login')).toContain(PLAYER.login);
  notifications.notify('Let through');
  await expect.poll(() => page.text('#last-notification')).toBe('Let through');
  await page.click('#check-for-update');
  await expect.poll(() => page.text('#update-state')).toMatch(/is ready$/);
}

test('behind a virus scanner that reads TLS, a player signs in, and gets updates and notifications', async (context) => {
  const scanner = new TlsReader();
  // Registered before the story registers its own end. Vitest runs these callbacks in reverse
  // order, so the app is gone before the scanner that it talks through.
  onTestFinished(() => scanner[Symbol.asyncDispose]());
  const story = await beginStory({
    isPackaged: true,
    version: '1.0.0',
    // The scanner gives a new origin for each server. The update feed also has a path, which is
    // put back behind that origin.
    envTable: async ({ signIn, updateFeed, documentStore }) => ({
      DOCUMENT_STORE_URL: await scanner.standBefore(documentStore.watches),
      AUTH_API_URL: await scanner.standBefore(signIn.site),
      UPDATE_URL: (await scanner.standBefore(updateFeed.site)) + new URL(updateFeed.url).pathname,
    }),
    processEnv: trustedBySystem(scanner.root.certificate),
  });
  // The skip comes after `beginStory`, because the story is what knows the computer.
  context.skip(story.computer.isWindows, 'Windows keeps the roots that it trusts in no file');
  await useServers(story);
});

test('behind a proxy, a player signs in, gets updates and notifications, and is followed into his match', async () => {
  const proxy = await ForwardProxy.start();
  onTestFinished(() => proxy[Symbol.asyncDispose]());
  const story = await beginStory({
    isPackaged: true,
    version: '1.0.0',
    envTable: async ({ env }) => {
      const hidden = Object.entries(env).map(([key, value]) => [key, ForwardProxy.addressOf(value)]);
      // The line to this test, and what the player's browser asks.
      const { PLATFORM_CONTROL_URL, APP_ORIGIN, AUTH_WEB_URL } = env;
      // Later keys win in a spread, so these three get their plain addresses back after the rest
      // were replaced by those that `ForwardProxy.addressOf` gives.
      return { ...Object.fromEntries(hidden), PLATFORM_CONTROL_URL, APP_ORIGIN, AUTH_WEB_URL };
    },
    processEnv: { HTTPS_PROXY: proxy.origin, HTTP_PROXY: proxy.origin, NO_PROXY: 'intranet.example,' },
  });
  await useServers(story);

  const { lol } = story.standIns;
  await lol.match.begin('ranked');
  await untilClientFollowed(story);
  await lol.match.advanceTo('live');
  // A count of 0 is falsy, so the wait goes on until the first request.
  await until("a question to the game's own API", () => lol.liveApi.site.requests().length);
  expect([...proxy.askedHosts].filter((host) => /localhost|^[\d.]+$|:/.test(host))).toEqual([]);
});

test('a laptop taken off its monitor opens its window within the smaller screen', async () => {
  const screens = { CORVANTILE_SCREENS: '{0,0 1920x1080}' };
  const story = await beginStory({ processEnv: screens });
  await story.start();
  const { pageId } = await story.window();
  await story.user('user.dragWindow', pageId, { x: 0, y: 0, width: 1920, height: 1080 });
  await story.quit();

  // The same object was handed to the story, so the second start is meant to find the smaller
  // screen in it.
  screens.CORVANTILE_SCREENS = '{0,0 1536x864 workAreaBottom=40}';
  await story.start();
  const page = await story.window();
  // 864 less the 40 at the bottom leaves a work area 824 high, and the window that was 1920 by
  // 1080 has to shrink to it.
  expect((await page.state())?.bounds).toEqual({ x: 0, y: 0, width: 1536, height: 824 });
  await expect.poll(() => page.evaluate('[outerWidth, outerHeight]')).toEqual([1536, 824]);
});

test('an installer that is slow and then fails costs one start, and is only offered from then on', async (context) => {
  const story = await beginStory({ isPackaged: true, version: '1.0.0' });
  context.skip(story.computer.isWindows, 'the installer is a shell script');
  const { updateFeed } = story.standIns;
  updateFeed.publish('1.1.0', { installer: brokenInstaller('1.1.0') });
  expect(await story.launch('--updater').exited).toBe(0);
  await expect.poll(() => story.log('updater')).toContain('pending-update.json written');

  const work = join(installerFolder(story), INSTALLER_WORK);
  // This start gives way to the installer: the launch exits with 0, and the start count checked
  // below stays at 0.
  expect(await story.launch().exited).toBe(0);
  await until('the installer at work', () => existsSync(work));
  // An impatient second click.
  story.launch();
  await expect.poll(() => story.log('bootstrap')).toContain('an installer is still at work');
  expect(story.startCount()).toBe(0);
  // The work file stands while the installer is busy. With it gone the installer can end, and no
  // process may be left before the next start.
  rmSync(work);
  await until('its end', () => story.processes().length === 0);

  // Two starts in a row reach the app itself. The failed update is not tried again until the
  // player clicks.
  await story.start();
  await story.quit();
  await story.start();
  const page = await story.window();
  await page.ready();
  await page.click('#check-for-update');
  await expect.poll(() => page.text('#update-state')).toMatch(/is ready$/);
  await page.click('#install-update');
  await expect.poll(() => receipt(story)).toBe('1.1.0 /S --updated\n1.1.0 --updated\n');
  // The installer fetched by the updater run is used again for the later click, without a second
  // download.
  expect(updateFeed.downloads()).toHaveLength(1);
});

test('notifications come again after a connection that was lost in silence', async () => {
  const story = await beginStory();
  const { documentStore, notifications } = story.standIns;
  await story.start();
  await signIn(story);
  const page = await story.window();
  // Both watches must stand before the freeze, or the notification could come over a connection
  // that was opened later.
  await expect.poll(() => documentStore.watches.watchCount).toBe(2);

  documentStore.watches.freeze();
  notifications.notify('Sent after a sleep');
  // In steps, as pings go out.
  for (let ping = 0; ping < 3; ping++) await story.jump(30 * SECOND);
  // The jumps add up to 90 seconds. By then the app must have noticed the dead connection by
  // itself and fetched what was sent meanwhile.
  await expect.poll(() => page.text('#last-notification')).toBe('Sent after a sleep');
});
