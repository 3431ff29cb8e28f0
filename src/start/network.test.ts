/*
 * Checks with real local sites and a forward proxy which way requests go. The first test runs
 * ASK_ALL in a child process for each case, so that the proxy, certificates and environment it
 * sets stay out of the test's own process. The second calls followSystemProxy right here and moves
 * its clock by hand. The outside site is asked by an address that answers only through the proxy,
 * so 'hello' or 'none' tells which way a request took.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { PROXY_SETTINGS } from '@corvantile/common/core/system-proxy';
import { MINUTE } from '@corvantile/corv-shared/common/consts/time';
import { ManualClock } from '@corvantile/platform/clock/manual-clock';
import { childPrograms } from '@corvantile/platform/system/programs/child-programs';
import { ScriptedRegistry } from '@corvantile/platform/system/scripted/scripted-registry';
import { CertificateRoot } from '@corvantile/stand-ins/kit/certificates';
import { ForwardProxy } from '@corvantile/stand-ins/kit/forward-proxy';
import { Site } from '@corvantile/stand-ins/kit/site';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { fromRoot } from '@corvantile/tools/project';
import { expect, onTestFinished, test } from 'vitest';
import { followSystemProxy } from './network';

/** Asks each address with `fetch` and with the modules that packages use, and prints the answers. */
const ASK_ALL = `
  import http from 'node:http';
  import https from 'node:https';
  import { text } from 'node:stream/consumers';
  import { ManualClock } from '@corvantile/platform/clock/manual-clock';
  import { absentRegistry } from '@corvantile/platform/system/registry/win-register';
  const [network, ...addresses] = process.argv.slice(1);
  const { connectAsBrowser } = await import(network);
  const platform = { clock: new ManualClock(), system: { registry: absentRegistry } };
  connectAsBrowser(Object.assign(console.error, { error: console.error }), platform);
  const viaModule = (address) => new Promise((resolve, reject) =>
    (address.startsWith('https') ? https : http).get(address, (answer) => resolve(text(answer))).on('error', reject));
  const viaFetch = async (address) => (await fetch(address)).text();
  const asked = addresses.flatMap((address) => [viaFetch(address), viaModule(address)]);
  console.log(JSON.stringify(await Promise.all(asked.map((answer) => answer.catch(() => 'none')))));
  process.exit();`;

/**
 * Closes the site when the running test ends, so it must be called from within a test.
 */
async function openSite(...[options]: Parameters<typeof Site.start>): Promise<Site> {
  const site = await Site.start(options);
  onTestFinished(() => site[Symbol.asyncDispose]());
  site.route('/', () => new Response('hello'));
  return site;
}

/**
 * The last column of the table turns these variables into the child's environment: as they are, or
 * packed as JSON into SYSTEM_PROXY.
 */
type Proxy = Record<string, string | undefined>;

test.each<[string, string, (proxy: Proxy) => Proxy]>([
  ['src/start/network.ts', 'the environment', (proxy) => proxy],
  ['watchdog/update/network.ts', 'the environment', (proxy) => proxy],
  ['watchdog/update/network.ts', "Windows' settings", (proxy) => ({ SYSTEM_PROXY: JSON.stringify(proxy) })],
])('%s: requests leave by the proxy of %s, except those to this computer', async (network, _place, tell) => {
  const root = new CertificateRoot('a company');
  const rootFile = join(tempFolder(), 'root.pem');
  // The child gets this root by NODE_EXTRA_CA_CERTS; without it, TLS to the outside site would
  // fail and look like a missing proxy.
  writeFileSync(rootFile, root.certificate);
  const outside = await openSite({ identity: root.issue(ForwardProxy.siteNames) });
  const address = ForwardProxy.addressOf(outside.origin);
  const proxy = await ForwardProxy.start();
  onTestFinished(() => proxy[Symbol.asyncDispose]());
  const { port } = await openSite();
  const local = ['127.0.0.1', 'localhost', '[::1]'].map((host) => `http://${host}:${port}`);
  // Gives eight answers, two for each of four addresses: first by `fetch`, then by the module. The
  // outside address comes first; `direct` becomes NO_PROXY.
  const ask = async (direct?: string) => {
    // A URL, because import() does not take an absolute Windows path.
    const script = pathToFileURL(fromRoot(network)).href;
    // With -e, argv has no script path after the program, so slice(1) in the script starts at the
    // module's URL.
    const args = ['--import', 'tsx', '--input-type=module', '-e', ASK_ALL, script, address, ...local];
    // Lower-case names from the shell that runs the tests could otherwise win over the upper-case
    // ones set below.
    const unset = { no_proxy: undefined, http_proxy: undefined, https_proxy: undefined };
    const { stdout } = await childPrograms.run(process.execPath, args, {
      timeoutMs: 50_000,
      env: {
        ...unset,
        ...tell({ HTTP_PROXY: proxy.origin, HTTPS_PROXY: proxy.origin, NO_PROXY: direct }),
        NODE_EXTRA_CA_CERTS: rootFile,
      },
    });
    // The script logs through console.error, which leaves stdout to the JSON.
    return JSON.parse(stdout) as string[];
  };

  // Nobody listens at the last one.
  const home = ['hello', 'hello', 'hello', 'hello', 'none', 'none'];
  const { hostname } = new URL(address);
  expect(await ask()).toEqual(['hello', 'hello', ...home]);
  // The host stands second, so the whole list has to be read, not just its first entry.
  expect(await ask(`other.example,${hostname}`)).toEqual(['none', 'none', ...home]);
  expect(await ask('*')).toEqual(['none', 'none', ...home]);
  // A local request sent through the proxy might still bring 'hello'. That the proxy was asked for
  // this one host in all three runs shows that the local ones went direct.
  expect([...proxy.askedHosts]).toEqual([hostname]);
});

test("the proxy of Windows' settings is followed as it comes and goes", async () => {
  const site = await openSite();
  const proxy = await ForwardProxy.start();
  onTestFinished(() => proxy[Symbol.asyncDispose]());
  const clock = new ManualClock();
  const registry = new ScriptedRegistry();
  const set = (name: string, value: string) => registry.setRegistryValue('HKCU', PROXY_SETTINGS, name, value);
  const ask = async (isOn: boolean) => {
    await set('ProxyEnable', isOn ? '01000000' : '00000000');
    // followSystemProxy looks again once a minute, so this step makes it see the new setting.
    await clock.advance(MINUTE);
    const asked = [ForwardProxy.addressOf(site.origin), site.origin].map((address) => fetch(address));
    const answers = asked.map((answer) => answer.then((given) => given.text()).catch(() => 'none'));
    return [...(await Promise.all(answers)), process.env.grpc_proxy];
  };
  // The setting holds host and port without a scheme, yet grpc_proxy is expected below as a full
  // origin.
  await set('ProxyServer', new URL(proxy.origin).host);
  followSystemProxy({ clock, system: { registry } });

  expect(await ask(false)).toEqual(['none', 'hello', undefined]);
  expect(await ask(true)).toEqual(['hello', 'hello', proxy.origin]);
  // Off again, the global proxy has to be undone and grpc_proxy deleted, not merely left as they
  // were.
  expect(await ask(false)).toEqual(['none', 'hello', undefined]);
  expect(proxy.askedHosts.size).toBe(1);
});
