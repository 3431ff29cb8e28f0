import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { copyFileSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { Data, NtExecutable, NtExecutableResource, Resource } from 'resedit';
import { PRODUCT } from '../build/build-info.ts';
import { cachedFolder } from '../cache-folder.ts';
import { fromRoot } from '../project.ts';
import { provideWindowsPackages, windowsNodeIn } from './windows-packages.ts';

const SEA_FUSE = 'NODE_SEA_FUSE_fce680ab2cc467b6e072b8b5df1996b2:';
const RT_RCDATA = 10;
const SUBSYSTEM_WINDOWS_GUI = 2;
/** How Node's own icon and description are filed. */
const [ICON_GROUP, ENGLISH, UNICODE] = [1, 1033, 1200];

export interface ProgramRecipe {
  name: string;
  /** A CommonJS script, which may require nothing but Node's own modules. */
  main: string;
  icon?: string;
}

/** The app's own executable, which Windows shows as Corvantile, with its icon. */
export const provideExecutable = (): string =>
  provideWindowsProgram({
    name: PRODUCT.productName,
    main: fromRoot('tools/package/program-main.cjs'),
    icon: fromRoot('assets/icon-multisize.ico'),
  });

/** The path of a Windows program that is Node with one script in it. The same on every system. */
export function provideWindowsProgram(recipe: ProgramRecipe): string {
  const { name, main, icon } = recipe;
  const ingredients = createHash('sha256').update(PRODUCT.version);
  for (const file of [main, icon ?? '', import.meta.filename])
    if (file) ingredients.update(readFileSync(file));
  const folder = ['program', name, process.version, ingredients.digest('hex').slice(0, 12)].join('-');
  const file = `${name}.exe`;
  return join(
    cachedFolder(folder, (target) => {
      const node = readFileSync(windowsNodeIn(provideWindowsPackages()));
      writeFileSync(join(target, file), makeProgram(node, makeBlob(main, target), recipe));
    }),
    file,
  );
}

/** The form in which Node keeps a script inside itself, the same for every system. */
function makeBlob(main: string, folder: string): Buffer {
  // By a relative name, since the program keeps it.
  copyFileSync(main, join(folder, 'main.cjs'));
  const config = { main: 'main.cjs', output: 'main.blob', disableExperimentalSEAWarning: true };
  writeFileSync(join(folder, 'config.json'), JSON.stringify(config));
  execFileSync(process.execPath, ['--experimental-sea-config', 'config.json'], { cwd: folder });
  return readFileSync(join(folder, config.output));
}

function makeProgram(node: Buffer, blob: Buffer, { name, icon }: ProgramRecipe): Buffer {
  // Node's signature no longer fits, and is left out.
  const program = NtExecutable.from(node, { ignoreCert: true });
  // As a console program it would flash a black window over the game, at every hourly update check.
  program.newHeader.optionalHeader.subsystem = SUBSYSTEM_WINDOWS_GUI;

  const resources = NtExecutableResource.from(program);
  const { entries } = resources;
  entries.push({
    type: RT_RCDATA,
    id: 'NODE_SEA_BLOB',
    lang: 0,
    codepage: 0,
    bin: new Uint8Array(blob).buffer,
  });
  const icons = icon ? Data.IconFile.from(readFileSync(icon)).icons.map(({ data }) => data) : [];
  Resource.IconGroupEntry.replaceIconsForResource(entries, ICON_GROUP, ENGLISH, icons);
  const [description] = Resource.VersionInfo.fromEntries(entries);
  describeAs(name, description!);
  description!.outputToResourceEntries(entries);
  resources.outputResource(program);

  const image = Buffer.from(program.generate());
  const fuse = image.indexOf(`${SEA_FUSE}0`);
  if (fuse === -1) throw new Error('this Node takes no script into itself');
  image.write('1', fuse + SEA_FUSE.length);
  return image;
}

/** What the task manager and the list of start-up programs show. Node's copyright stays: most of it is Node. */
function describeAs(name: string, description: Resource.VersionInfo): void {
  const language = { lang: ENGLISH, codepage: UNICODE };
  const names = {
    FileDescription: name,
    ProductName: name,
    InternalName: name,
    OriginalFilename: `${name}.exe`,
  };
  description.setStringValues(language, names);
  description.removeStringValue(language, 'CompanyName');
  description.setFileVersion(`${PRODUCT.version}.0`);
  description.setProductVersion(`${PRODUCT.version}.0`);
}
