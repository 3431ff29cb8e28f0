import type { HighlightTagSlug } from '@corvantile/game-lol/highlights/tags';

/**
 * Sentences for clips, by the leading tag; {{name}} is a figure of the clip. `value` is the share of players who do
 * the same, or do it sooner. `startTime` is only the clip's middle. A tag may lead a clip that was lost.
 */
export const HIGHLIGHT_TEXTS = {
  'penta-kill': ['All five!', 'Only {{value}} of {{tier}} players ever score a penta kill.'],
  'quadra-kill': ['Four in a row!', 'Only {{value}} of {{tier}} players manage that in the {{gamePhase}}.'],
  'triple-kill': ['Three in a row!', 'Only {{value}} of {{tier}} players manage that in the {{gamePhase}}.'],
  'double-kill': ['Two for one!', 'Only {{value}} of {{tier}} players manage that in the {{gamePhase}}.'],
  'first-blood-positive': ['First blood!', 'You drew it sooner than {{valueReverse}} of {{tier}} players.'],
  'first-kill': [
    'On the board.',
    'Your first kill came sooner than for {{valueReverse}} of {{tier}} players.',
  ],
  'gold-swing-positive': ['Payday!', 'Only {{value}} of {{tier}} players earn so much in one fight.'],
  'solo-kill': [
    'All by yourself.',
    'Only {{value}} of {{tier}} players get a solo kill in the {{gamePhase}}.',
  ],
  'first-turret-taken': [
    'The map opens.',
    'Your team took a turret sooner than {{valueReverse}} of {{tier}} teams.',
  ],
  'first-dragon-kill': ['First dragon!', 'You slew it sooner than {{valueReverse}} of {{tier}} players.'],
  'monster-steal': ['Stolen!', 'Only {{value}} of {{tier}} teams snatch a monster like that.'],
  'master-assist': [
    'Always there.',
    'Only {{value}} of {{tier}} players help with three kills in one fight.',
  ],
  'gold-swing-negative': [
    'That was costly.',
    '{{value}} of {{tier}} players lose a streak in the {{gamePhase}}.',
  ],
  'first-blood-negative': [
    'A rough start.',
    'Of the {{tier}} players who give first blood, {{value}} do so sooner.',
  ],
  'first-death': ['It happens.', 'You stayed alive longer than {{value}} of {{tier}} players.'],

  'kill-under-tower': ['A bold dive.', 'You went under their turret for a kill around {{startTime}}.'],
  'inhibitor-taken': ['The base is open.', 'You broke an inhibitor around {{startTime}}.'],
  'turret-taken': ['Down it goes.', '{{championName}} brought down a turret around {{startTime}}.'],
  'elder-dragon-kill': ['The elder is yours.', 'Your team slew it around {{startTime}}.'],
  'baron-kill': ['Baron is yours.', 'Your team slew him around {{startTime}}.'],
  'dragon-kill': ['One more dragon.', '{{championName}} helped to slay it around {{startTime}}.'],
  'pick-off': ['Caught!', 'You found an enemy alone around {{startTime}}.'],
  roaming: ['On the move.', '{{championName}} left the lane around {{startTime}} and found a kill.'],
  'death-under-tower': ['One step too far.', 'You fell under their turret around {{startTime}}.'],
  ganked: ['Unexpected company.', 'An enemy came from elsewhere around {{startTime}}.'],
  'inhibitor-lost': ['The base is exposed.', 'Your team lost an inhibitor around {{startTime}}.'],
  'turret-loss': ['Ground lost.', 'One of your turrets fell around {{startTime}}.'],
  'picked-off': ['Outnumbered.', 'They found you alone around {{startTime}}.'],
  duel: ['One against one.', '{{championName}} met a single enemy around {{startTime}}.'],
  skirmish: ['A skirmish.', 'You and one ally took them on around {{startTime}}.'],
  teamfight: [
    'The teams clash.',
    '{{championName}} dealt {{damageDealt}} damage and took {{damageReceived}}.',
  ],
  'item-advantage': ['Better equipped.', 'You had more finished items than your opponent.'],
  'level-advantage': ['A step ahead.', 'You were of a higher level than your opponent.'],
  'item-disadvantage': ['An uphill fight.', 'Your opponent had more finished items than you.'],
  'level-disadvantage': ['An uphill fight.', 'Your opponent was of a higher level than you.'],
  'damage-dealt-positive': ['That hurt.', '{{championName}} dealt {{damageDealt}} damage.'],
  'damage-received-negative': ['Under fire.', '{{championName}} took {{damageReceived}} damage.'],
} satisfies Partial<Record<HighlightTagSlug, [intro: string, body: string]>>;

/** For a clip whose tags have no sentence. */
export const GENERAL_HIGHLIGHT_TEXTS = {
  positive: { intro: 'Well played.', body: 'That one is worth keeping.' },
  negative: { intro: 'Not this time.', body: 'Watch it again to see where it turned.' },
};
