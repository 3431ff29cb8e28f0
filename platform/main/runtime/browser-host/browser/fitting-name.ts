/** What follows a dot within a sentence is no ending. */
const ENDING = /(?<=.)\.[^. ]{1,30}$/;

/**
 * The name with the addition before its ending, shortened to what the disk takes: 255 letters on Windows, where many
 * programs also open no path above 259, and 255 bytes elsewhere.
 */
export function fittingName(
  folder: string,
  name: string,
  addition: string,
  platform = process.platform,
): string {
  const isWindows = platform === 'win32';
  const room = isWindows ? Math.min(255, 259 - `${folder}\\`.length) : 255;
  const [ending = ''] = ENDING.exec(name) ?? [];
  const rest = addition + ending;
  let stem = '';
  for (const letter of name.slice(0, name.length - ending.length)) {
    const longer = stem + letter;
    const size = isWindows ? (longer + rest).length : Buffer.byteLength(longer + rest);
    if (size > room) {
      // Windows opens no file whose name ends in a blank or a dot.
      const cut = stem.replace(/[ .]+$/, '');
      // The cut must not make a program or a shortcut of what was none.
      return (ending ? cut : cut.replace(/\.(?=[^.]*$)/, '_')) + rest;
    }
    stem = longer;
  }
  return stem + rest;
}
