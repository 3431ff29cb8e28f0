/*
 * Holds the synergies of the invented set and the unit that one of them summons. Each record is an
 * entry with a type, an optional description and a list of bonuses, which a helper unfolds from a
 * compact table keyed by colour. The lookup by slug at the end draws on the same list.
 */
import type { SynergyColor, SynergyType } from '@corvantile/game-tft/types/set-content';
import { type Entry, entry, finderOf } from './entry';

export interface Synergy extends Entry {
  type: SynergyType;
  /**
   * Null for Shade, whose bonuses carry the whole text, so readers must cope without a
   * description.
   */
  description: string | null;
  /** Weakest first. */
  bonuses: { needed: number; color: SynergyColor; effect: string }[];
  /**
   * Set on Thornwood alone, and absent from the other synergies.
   */
  summons?: Entry;
}

/**
 * Kept out of `SYNERGIES` and exported by itself, so whoever walks through the units has to add it
 * to the champions.
 */
export const SUMMONED_UNIT = entry('Sapling', 'sprout', 110);

/**
 * Keyed by colour, so a synergy has at most one bonus of each colour and may leave out some, as
 * Longshot has no silver.
 */
type Bonuses = Partial<Record<SynergyColor, [needed: number, effect: string]>>;

function synergy(
  type: SynergyType,
  name: string,
  glyph: string,
  description: string | null,
  bonuses: Bonuses,
): Synergy {
  // `bronze: [2, '150 Shield']` becomes `{ needed: 2, color: 'bronze', effect: '150 Shield' }`.
  // Nothing sorts the bonuses: they follow the order of the keys in the literal, so the weakest
  // must be written first. `Object.entries` widens the keys to strings, hence the cast.
  return {
    ...entry(name, glyph, 0),
    type,
    description,
    bonuses: Object.entries(bonuses).map(([color, [needed, effect]]) => ({
      needed,
      color: color as SynergyColor,
      effect,
    })),
  };
}

export const SYNERGIES: readonly Synergy[] = [
  synergy(
    'class',
    'Swordsworn',
    'crossed-swords',
    'Swordsworn have a chance to strike twice with each attack.',
    {
      bronze: [2, '20% chance'],
      silver: [3, '30% chance'],
      gold: [4, '45% chance'],
      platinum: [6, 'Every attack, and 20% Attack Speed'],
    },
  ),
  synergy(
    'class',
    'Gatekeeper',
    'shield',
    'Gatekeepers begin combat with a shield, and lend half of it to the allies behind them.',
    { bronze: [2, '150 Shield'], silver: [3, '275 Shield'], gold: [5, '500 Shield'] },
  ),
  synergy(
    'class',
    'Runecaller',
    'rune-stone',
    'Your team gains Ability Power. Runecallers gain twice as much.',
    { bronze: [2, '10 Ability Power'], silver: [3, '20 Ability Power'], gold: [4, '35 Ability Power'] },
  ),
  synergy(
    'class',
    'Longshot',
    'high-shot',
    'Longshots deal more damage for each hex between them and their target.',
    { bronze: [2, '6% for each hex'], gold: [4, '15% for each hex, and 1 more range'] },
  ),
  synergy('class', 'Shade', 'curvy-knife', null, {
    bronze: [2, 'Shades leap to the farthest enemy'],
    silver: [3, 'and gain 25% Critical Strike Chance'],
    gold: [4, 'and vanish after each takedown'],
  }),
  synergy('origin', 'Cinder', 'flame', 'Abilities of Cinder champions burn their targets for 4 seconds.', {
    bronze: [2, '1% of max Health a second'],
    silver: [3, '2% of max Health a second'],
    gold: [5, '4%, and the fire spreads'],
  }),
  synergy(
    'origin',
    'Rime',
    'snowflake-1',
    'The first enemies to fall leave a statue of ice that draws attacks.',
    { bronze: [2, '1 statue'], silver: [3, '2 statues'], gold: [5, '4 statues that shatter and stun'] },
  ),
  synergy('origin', 'Moonlit', 'moon', 'Every 6 seconds the moon rises and restores Mana to your team.', {
    bronze: [2, '5 Mana'],
    silver: [3, '10 Mana'],
    gold: [4, '20 Mana'],
    platinum: [6, 'The moon never sets'],
  }),
  {
    ...synergy(
      'origin',
      'Thornwood',
      'oak-leaf',
      'Gain a Sapling that you can place. It grows with each Thornwood star.',
      {
        bronze: [2, 'A Sapling with 500 Health'],
        silver: [4, 'It roots those who strike it'],
        gold: [5, 'It heals your team as it falls'],
      },
    ),
    summons: SUMMONED_UNIT,
  },
  synergy(
    'origin',
    'Admiral of the Seven Drowned Fleets',
    'anchor',
    'A ghost ship crosses the board once in each combat.',
    { legendary: [1, 'Stuns all enemies in its way for 1.5 seconds'] },
  ),
];

export const synergyBySlug = finderOf(SYNERGIES);
