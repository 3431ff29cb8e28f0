import { expect, test } from 'vitest';
import { shareHost, startHost } from '../testing/host.fixture';

test('the clipboard gives back what was written, with no window open', async () => {
  const { desktop } = await shareHost();
  await desktop.writeClipboard('runes: "é" </script>\n2');
  expect(await desktop.readClipboard()).toBe('runes: "é" </script>\n2');
});

test('a bitmap becomes a JPEG of its size and colours, whatever its alpha says', async () => {
  const { desktop, open } = await shareHost();
  const data = Buffer.alloc(32 * 16 * 4, Uint8Array.of(0, 128, 255, 0));

  const jpeg = Buffer.from(await desktop.encodeJpeg({ data, width: 32, height: 16 }, 90));

  const decoded = await (
    await open()
  ).page.evaluate(`(async () => {
    const image = await createImageBitmap(new Blob([Uint8Array.fromBase64('${jpeg.toString('base64')}')]));
    const context = new OffscreenCanvas(1, 1).getContext('2d');
    context.drawImage(image, 0, 0);
    return [image.width, image.height, ...context.getImageData(0, 0, 1, 1).data];
  })()`);
  expect(jpeg.toString('hex', 0, 2)).toBe('ffd8');
  expect(decoded).toEqual([32, 16, ...[255, 128, 0, 255].map((value) => expect.closeTo(value, -1))]);
});

test('what a browser cannot do is refused, and played where there is a control line', async () => {
  const [real, played] = await Promise.all([startHost(), startHost({ isPlayed: true })]);
  const pressed: string[] = [];
  const trayOptions = { icon: '', tooltip: 'Corvantile' };
  if (process.platform !== 'win32') expect(real.desktop.createTray(trayOptions)).toBe('unsupported');
  expect(real.desktop.registerShortcut('Ctrl+F9', () => {})).toBe(false);
  expect(() => real.desktop.registerShortcut('Ctrl+', () => {})).toThrow('malformed');

  const tray = played.desktop.createTray(trayOptions);
  if (tray !== 'unsupported')
    tray.setMenu([
      { label: 'Exit', onClick: () => pressed.push('Exit') },
      { label: 'Log out', enabled: false },
    ]);
  played.desktop.registerShortcut('Ctrl+F9', () => pressed.push('Ctrl+F9'));
  played.desktop.showNotification({ body: 'Updated', onClick: () => pressed.push('Updated') });
  await played.play('tray.choose', 'Exit');
  await played.play('shortcuts.press', 'Ctrl+F9');
  await played.play('notifications.click', 'Updated');

  expect(pressed).toEqual(['Exit', 'Ctrl+F9', 'Updated']);
  await expect(played.play('tray.choose', 'Log out')).rejects.toThrow('offers no');
});
