/*
 * Draws the player's builds as rows with an import button, followed by a loading note and the
 * statuses of the last import where these apply. The rows hand a click back through the callback
 * and change nothing themselves. What an import led to shows when the caller draws again with a
 * newer player.
 */
import { gameItemIcon, perkIcon } from '@corvantile/game-lol/format/game-images';
import type { LcImportStatus, LcPlayer } from '@corvantile/game-lol/live-companion/lc-player';
import { itemIdsOf } from '@corvantile/game-lol/rules/builds/build-items';
import { percentOf } from '@corvantile/game-lol/rules/builds/build-stats';
import type { LcDesktopBuild } from '@corvantile/game-lol/rules/builds/lc-builds';
import {
  LcuGameItemsImportStatus,
  LcuRunesImportStatus,
  LcuSpellsImportStatus,
} from '@corvantile/game-lol/types/build-import';
import { element } from '../panel';
import { block, box, IMAGE_VERSION, inWords, percent, picture, spellIcons } from './pieces';
import { buildsFor } from './player-builds';

const SHOWN_BUILDS = 4;
/** The keystone and the five lesser runes; the stat shards are left out. */
const SHOWN_RUNES = 6;

export function builds(player: LcPlayer, onImport: (build: LcDesktopBuild) => unknown) {
  // The cut comes after the choice by role, so an imported build beyond the first four gets no
  // marked row, though its statuses still show.
  const shown = buildsFor(player).slice(0, SHOWN_BUILDS);
  // Without builds, a loading note or an import, every entry is falsy and the result is null.
  return block('lc-builds', `Builds for ${inWords(player.championSlug)}`, [
    ...shown.map((build) =>
      buildRow(build, build.id === player.importedBuild?.buildId, () => onImport(build)),
    ),
    player.buildLoading && box('note', 'Loading…'),
    player.importedBuild && importStatuses(player.importedBuild),
  ]);
}

function buildRow(build: LcDesktopBuild, isImported: boolean, onclick: () => unknown): HTMLElement {
  const { type, stats, perks, items, spells, vsChampionSlug } = build;
  // Relies on the order of the IDs, with the keystone and lesser runes before the shards. A build
  // without perks gives an empty row.
  const runes = perks?.IDs?.slice(0, SHOWN_RUNES) ?? [];
  // Core items come first. An ID that both lists hold appears twice, as nothing removes duplicates
  // here.
  const itemIds = [...itemIdsOf(items, 'Core'), ...itemIdsOf(items, 'FullBuild')];
  // Stays unset for a build without stats, which is then credited to the editors.
  const figures =
    stats && `wins ${percent(percentOf(stats.wins, stats.matchCount))} of ${stats.matchCount} games`;
  return box(
    isImported ? 'build own' : 'build',
    box(
      'who',
      box('name', vsChampionSlug ? `Against ${inWords(vsChampionSlug)}` : inWords(type)),
      box('note', figures ?? 'by our editors'),
    ),
    box('row runes', ...runes.map((id) => picture('rune', perkIcon(id, IMAGE_VERSION), `rune ${id}`))),
    spellIcons(spells),
    box('row items', ...itemIds.map((id) => picture('item', gameItemIcon(id, IMAGE_VERSION), `item ${id}`))),
    element('button', { className: 'import-build', onclick }, 'Import'),
  );
}

function importStatuses({ runesStatus, spellsStatus, gameItemsStatus }: LcImportStatus): HTMLElement {
  const status = (id: string, label: string, names: Record<string, number>, value: number) => {
    // Looks up the name by its number. If the object also maps numbers back to names, those
    // entries hold strings and can't match. A value without a name is shown as its number.
    const name = Object.keys(names).find((key) => names[key] === value) ?? String(value);
    return box('row', label, element('output', { id, className: name.toLowerCase() }, name));
  };
  return box(
    'statuses',
    status('lc-runes-status', 'Runes', LcuRunesImportStatus, runesStatus),
    status('lc-spells-status', 'Spells', LcuSpellsImportStatus, spellsStatus),
    status('lc-items-status', 'Items', LcuGameItemsImportStatus, gameItemsStatus),
  );
}
