/*
 * Chooses which builds to offer a player and turns a chosen one into an import request, without
 * sending it. The caller passes that request to the bridge.
 */
import type { InGameBuildImportRequest } from '@corvantile/game-lol/live-companion/build-import-request';
import type { LcPlayer } from '@corvantile/game-lol/live-companion/lc-player';
import type { LcDesktopBuild } from '@corvantile/game-lol/rules/builds/lc-builds';

const PAGE_PREFIX = 'Corv: ';

/** Those for the player's role come alone, if there are any. */
export function buildsFor({ buildOptions, role }: LcPlayer): LcDesktopBuild[] {
  const all = buildOptions ?? [];
  // With five builds of which two match the role, those two remain; if none matches, all five do.
  // An empty result means that the player has no builds at all.
  const ofRole = all.filter((build) => build.role === role);
  return ofRole.length > 0 ? ofRole : all;
}

/** Asks for all that the build has. */
export function importRequestFor(
  { id, championSlug, role, perks, spells, items }: LcDesktopBuild,
  championRiotId: number,
): InGameBuildImportRequest {
  const name = [championSlug, role].filter(Boolean).join(' ');
  const runes = perks && {
    namePrefix: PAGE_PREFIX,
    name,
    primaryStyleId: perks.style ?? 0,
    subStyleId: perks.subStyle ?? 0,
    selectedPerkIds: perks.IDs ?? [],
  };
  // Stages keep their order, and each item ID becomes a string with a count of 1. A stage without
  // items gives an empty block.
  const gameItems = items && {
    title: `${PAGE_PREFIX}${name}`,
    championRiotId,
    blocks: items.map((stage) => ({
      type: stage.type,
      items: (stage.items ?? []).map((riotId) => ({ id: String(riotId), count: 1 })),
    })),
  };
  return { buildId: id, runes, spells: spells && { spellsIds: spells }, gameItems };
}
