import type { ChampionComboSequence } from '@corvantile/game-lol/types/champions';
import type { Champion } from './champions';
import { ItemId } from './items';

// The texts are markdown. The overlay draws a token such as {{items.3157}} as a name with its picture.

export interface Combo {
  slug: string;
  difficulty: 'easy' | 'hard';
  description: string;
  /** The keys of one step are pressed together. */
  sequence: ChampionComboSequence[][];
}

export function combosOf({ slug }: Champion): Combo[] {
  return [
    {
      slug: `${slug}-trade`,
      difficulty: 'easy',
      description: 'A short trade in the lane.',
      sequence: [['E'], ['Q'], ['AA']],
    },
    {
      slug: `${slug}-all-in`,
      difficulty: 'hard',
      description: 'Everything at once, from beyond their sight.',
      sequence: [['E', 'Flash'], ['Q'], ['EAA'], ['W'], ['R', 'Ignite'], ['Zhonyas']],
    },
  ];
}

/** For whoever meets this champion in a lane. */
export function adviceAgainst({ slug }: Champion): string[] {
  return [
    `Stand behind your minions while {{champions.${slug}}} has {{championSpells.${slug}-q}} ready.`,
    `After {{championSpells.${slug}-e}} is spent you have **twelve seconds** to trade freely.`,
    `From level 6, keep {{spells.SummonerFlash}} or {{items.${ItemId.HOURGLASS}}} for {{championSpells.${slug}-r}}.`,
  ];
}

export function matchupTips(own: Champion, enemy: Champion): string[] {
  return [
    `Answer {{championSpells.${enemy.slug}-q}} with {{championSpells.${own.slug}-w}}, then strike back.`,
    `With {{perks.8124}} you reach a side lane before {{champions.${enemy.slug}}} does.`,
    `An early {{items.${ItemId.VEIL_CLOAK}}} lifts your chances in this lane to {{winRate.54}}.`,
  ];
}
