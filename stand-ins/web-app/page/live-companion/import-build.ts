/*
 * Translates a build into the bridge's import request and sends it. Runes, spells and items are
 * converted separately, and a part that the build lacks stays unset instead of becoming an empty
 * set.
 */
import type { GameBridge } from '@corvantile/corv-shared/desktop/bridge/game-bridge';
import type { LolActionsBridge } from '@corvantile/game-lol/desktop-bridge';
import type { LcDesktopBuild } from '@corvantile/game-lol/rules/builds/lc-builds';

/**
 * Runes carry it in a field of their own, while the item set has it inside its title.
 */
const PAGE_PREFIX = 'Corv: ';

/** Asks for all that the build has. The statuses come with the live companion's state. */
export async function importBuild(
  bridge: Pick<GameBridge<LolActionsBridge>, 'importBuild'>,
  { id, championSlug, role, perks, spells, items }: LcDesktopBuild,
  championRiotId: number,
): Promise<void> {
  // Without a role the name is the champion's slug alone, with no trailing space.
  const name = [championSlug, role].filter(Boolean).join(' ');
  const runes = perks && {
    namePrefix: PAGE_PREFIX,
    name,
    primaryStyleId: perks.style ?? 0,
    subStyleId: perks.subStyle ?? 0,
    selectedPerkIds: perks.IDs ?? [],
  };
  const gameItems = items && {
    title: `${PAGE_PREFIX}${name}`,
    championRiotId,
    blocks: items.map((stage) => ({
      type: stage.type,
      items: (stage.items ?? []).map((riotId) => ({ id: String(riotId), count: 1 })),
    })),
  };
  await bridge.importBuild({ buildId: id, runes, spells: spells && { spellsIds: spells }, gameItems });
}
