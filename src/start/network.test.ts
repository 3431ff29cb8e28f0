import { once } from 'node:events';
import { writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { childPrograms } from '@corvantile/platform/system/programs/child-programs';
import { CertificateRoot } from '@corvantile/stand-ins/kit/certificates';
import { Site } from '@corvantile/stand-ins/kit/site';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { fromRoot } from '@corvantile/tools/project';
import { expect, onTestFinished, test } from 'vitest';

const OUTSIDE = 'outside.example';

/** Asks each address with `fetch` and with the modules that packages use, and prints the answers. */
const ASK_ALL = `
  import http from 'node:http';
  import https from 'node:https';
  import { text } from 'node:stream/consumers';
  const [network, ...addresses] = process.argv.slice(1);
  const { connectAsBrowser } = await import(network);
  connectAsBrowser(Object.assign(console.error, { error: console.error }));
  const viaModule = (address) => new Promise((resolve, reject) =>
    (address.startsWith('https') ? https : http).get(address, (answer) => resolve(text(answer))).on('error', reject));
  const viaFetch = async (address) => (await fetch(address)).text();
  const asked = addresses.flatMap((address) => [viaFetch(address), viaModule(address)]);
  console.log(JSON.stringify(await Promise.all(asked.map((answer) => answer.catch(() => 'none')))));
  process.exit();`;

async function openSite(...[options]: Parameters<typeof Site.start>): Promise<Site> {
  const site = await Site.start(options);
  onTestFinished(() => site[Symbol.asyncDispose]());
  site.route('/', () => new Response('hello'));
  return site;
}

/** The only way to the outside site, whose name no other server knows. */
async function startProxy() {
  const root = new CertificateRoot('a company');
  const rootFile = join(tempFolder(), 'root.pem');
  writeFileSync(rootFile, root.certificate);
  const outside = await openSite({ identity: root.issue(OUTSIDE) });
  const asked: (string | undefined)[] = [];
  const proxy = createServer((request, response) => {
    asked.push(request.url);
    response.end('from the proxy');
  });
  proxy.on('connect', (request, client) => {
    asked.push(request.url);
    const server = connect(outside.port, '127.0.0.1', () => {
      client.write('HTTP/1.1 200 OK\r\n\r\n');
      server.pipe(client).pipe(server);
    });
    for (const end of [client, server]) end.on('error', () => [client, server].map((each) => each.destroy()));
  });
  await once(proxy.listen(0, '127.0.0.1'), 'listening');
  onTestFinished(() => void proxy.close());
  const address = `http://127.0.0.1:${(proxy.address() as AddressInfo).port}`;
  return { asked, env: { HTTPS_PROXY: address, HTTP_PROXY: address, NODE_EXTRA_CA_CERTS: rootFile } };
}

test.each(['src/start/network.ts', 'watchdog/update/network.ts'])(
  'requests leave by the proxy of the environment, except those to this computer: %s',
  async (network) => {
    const { asked, env } = await startProxy();
    const { port } = await openSite();
    const addresses = [
      `https://${OUTSIDE}/`,
      `http://127.0.0.1:${port}/`,
      `http://localhost:${port}/`,
      `http://[::1]:${port}/`,
    ];
    const ask = async (direct?: string) => {
      const script = pathToFileURL(fromRoot(network)).href;
      const args = ['--import', 'tsx', '--input-type=module', '-e', ASK_ALL, script, ...addresses];
      const unset = { no_proxy: undefined, http_proxy: undefined, https_proxy: undefined };
      const { stdout } = await childPrograms.run(process.execPath, args, {
        timeoutMs: 50_000,
        env: { ...unset, ...env, NO_PROXY: direct },
      });
      return JSON.parse(stdout) as string[];
    };

    // Nobody listens at the last one.
    const home = ['hello', 'hello', 'hello', 'hello', 'none', 'none'];
    expect(await ask()).toEqual(['hello', 'hello', ...home]);
    expect(asked).toEqual([`${OUTSIDE}:443`, `${OUTSIDE}:443`]);
    expect(await ask(`other.example,${OUTSIDE}`)).toEqual(['none', 'none', ...home]);
    expect(await ask('*')).toEqual(['none', 'none', ...home]);
    expect(asked).toHaveLength(2);
  },
);
