import type { WindowsRegistry } from '@corvantile/platform/system/registry/registry.types';

export const PROXY_SETTINGS = String.raw`\Software\Microsoft\Windows\CurrentVersion\Internet Settings`;

export type ProxyVariables = Partial<Record<'HTTP_PROXY' | 'HTTPS_PROXY' | 'NO_PROXY', string>>;

/**
 * The proxy in Windows' settings, in the words of the environment; none where that names one itself. They
 * never go into our own environment: a game that the app starts would inherit them.
 */
export function systemProxy(registry: WindowsRegistry, env: NodeJS.ProcessEnv = process.env): ProxyVariables {
  const read = (name: string) => registry.readText('HKCU', PROXY_SETTINGS, name) ?? '';
  try {
    if (env.HTTPS_PROXY || env.HTTP_PROXY) return {};
    if (!registry.readBytes('HKCU', PROXY_SETTINGS, 'ProxyEnable')?.[0]) return {};
    // One for everything, or one for each protocol: `http=one:80;https=other:80`.
    const servers = read('ProxyServer');
    const server = servers.includes('=') ? /(?:^|;)https=([^;]+)/.exec(servers)?.[1] : servers;
    const address = server?.includes('://') ? server : `http://${server}`;
    if (!server || !URL.canParse(address)) return {};
    return {
      HTTP_PROXY: address,
      HTTPS_PROXY: address,
      NO_PROXY: read('ProxyOverride').replaceAll(';', ','),
    };
  } catch {
    return {};
  }
}

/**
 * For an updater, by a name that nobody else reads: the installer that it starts inherits its environment, and so does
 * the next app, which would follow that proxy for as long as it runs.
 */
export function proxyForUpdater(registry: WindowsRegistry): { SYSTEM_PROXY: string } {
  return { SYSTEM_PROXY: JSON.stringify(systemProxy(registry)) };
}
