/*
 * Starts a shell script in place of an installer and checks, by the environment which the script
 * writes down, that the proxy variables set in this process don't reach it.
 */
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { PROXY_SETTINGS, proxyForUpdater } from '@corvantile/common/core/system-proxy';
import { ScriptedRegistry } from '@corvantile/platform/system/scripted/scripted-registry';
import { tempFolder } from '@corvantile/testing/temp-folder';
import { expect, test, vi } from 'vitest';
import { updaterFiles } from './files';
import { thisComputer } from './this-computer';

// Windows can't run the script as a program.
test.skipIf(process.platform === 'win32')(
  "an installer, and the app that it starts, don't inherit the proxy of Windows' settings",
  async () => {
    const registry = new ScriptedRegistry();
    await registry.setRegistryValue('HKCU', PROXY_SETTINGS, 'ProxyServer', 'proxy.example:8080');
    await registry.setRegistryValue('HKCU', PROXY_SETTINGS, 'ProxyEnable', '01000000');
    // Puts the proxy into our own environment, from which a child process would inherit it by
    // default.
    for (const [name, value] of Object.entries(proxyForUpdater(registry))) vi.stubEnv(name, value);
    const folder = tempFolder();
    const [installer, seen] = [join(folder, 'setup.exe'), join(folder, 'seen')];
    // The move makes the file appear under its final name only when complete, so the poll below
    // can't lead to reading half of it.
    writeFileSync(installer, `#!/bin/sh\nenv > ${seen}.part && mv ${seen}.part ${seen}\n`);
    await thisComputer(updaterFiles(process.env, process.execPath), () => {}).startInstaller(installer);
    await expect.poll(() => existsSync(seen)).toBe(true);
    expect(readFileSync(seen, 'utf8')).not.toContain('proxy.example');
  },
);
