/*
 * Registers two services with a shared list of dependency keys, which stands first in both calls,
 * in the same order. The static data service is given the runtime as well, after the shared ones.
 */
import type { GameTopic } from '@corvantile/common/game-controllers/game-topic';
import { CommonServiceKey as Common, CoreKey } from '@corvantile/common/service-keys';
import { LolServiceKey as Key } from '../../service-keys';
import { CombosRunesSpells } from './combos-runes-spells';
import { LolStaticDataServiceImpl } from './static-data-service';

/** The game's content: champions, items, runes, spells and the like. */
export const staticDataTopic: GameTopic = {
  register(registry) {
    const needs = [Key.LolEventBus, Common.GqlApiService, CoreKey.Clock] as const;
    registry.add(Key.LolStaticDataService, LolStaticDataServiceImpl, ...needs, CoreKey.Runtime);
    registry.add(Key.CombosRunesSpells, CombosRunesSpells, ...needs);
  },
};
