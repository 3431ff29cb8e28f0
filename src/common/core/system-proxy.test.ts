/*
 * Sets values in a scripted Windows registry one at a time and checks which proxy address comes
 * out of them.
 */
import { ScriptedRegistry } from '@corvantile/platform/system/scripted/scripted-registry';
import { expect, test } from 'vitest';
import { PROXY_SETTINGS, systemProxy } from './system-proxy';

test.each([
  ['127.0.0.1:7890', 'http://127.0.0.1:7890'],
  ['http://proxy.corp:8080', 'http://proxy.corp:8080'],
  ['ftp=f:21;http=h:80;https=s:443', 'http://s:443'],
  ['http=h:80;socks=k:1080', undefined],
  ['no server', undefined],
  ['', undefined],
])("the proxy of Windows' settings, with the server %j, is %s", async (server, address) => {
  const registry = new ScriptedRegistry();
  // The empty default keeps the real `process.env` out, where a proxy variable would hide the
  // registry's answer.
  const proxy = (env = {}) => systemProxy(registry, env).HTTPS_PROXY;
  await registry.setRegistryValue('HKCU', PROXY_SETTINGS, 'ProxyServer', server);
  expect(proxy()).toBeUndefined();
  await registry.setRegistryValue('HKCU', PROXY_SETTINGS, 'ProxyEnable', '00000000');
  expect(proxy()).toBeUndefined();
  // The first byte decides: 0 above means off, 1 here means on.
  await registry.setRegistryValue('HKCU', PROXY_SETTINGS, 'ProxyEnable', '01000000');
  expect(proxy()).toBe(address);
  expect(proxy({ HTTPS_PROXY: 'http://other' })).toBeUndefined();
});
