/*
 * Holds the highlight tags in one table of slug, title and polarity, and derives from it both the
 * slug type and the lookup that turns plain slugs into tag data. Callers resolve slugs first, then
 * take the titles or order the resolved tags for a clip. The resolved entries are shared objects,
 * so code that needs a different value in one has to copy it.
 */
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { dictByKey } from '@corvantile/corv-shared/common/utils/list';

/** Whether what a tag names went well for the player. */
export type HighlightTagPolarity = 'positive' | 'negative' | 'neutral';

/**
 * The const assertion keeps each slug a literal, which the slug type depends on, while satisfies
 * still checks every row's shape and polarity.
 */
const TAGS = [
  ['teamfight', 'Teamfight', 'neutral'],
  ['skirmish', 'Skirmish', 'neutral'],
  ['duel', 'Duel', 'neutral'],
  ['picked-off', 'Picked Off', 'negative'],
  ['first-death', 'First Death', 'negative'],
  ['first-turret-lost', 'First Turret Lost', 'negative'],
  ['inhibitor-lost', 'Inhibitor Lost', 'negative'],
  ['medic', 'Medic', 'positive'],
  ['tank', 'Tank', 'positive'],
  ['protector', 'Protector', 'positive'],
  ['master-assist', 'Master Assist', 'positive'],
  ['pick-off', 'Pick Off', 'positive'],
  ['inhibitor-taken', 'Inhibitor Taken', 'positive'],
  ['first-dragon-kill', 'First Dragon Kill', 'positive'],
  ['first-turret-taken', 'First Turret Taken', 'positive'],
  ['first-kill', 'First Kill', 'positive'],
  ['elder-dragon-kill', 'Elder dragon kill', 'positive'],
  ['gold-swing-positive', 'Gold Swing', 'positive'],
  ['gold-swing-negative', 'Gold Throw', 'negative'],
  ['solo-kill', 'Solo Kill', 'positive'],
  ['double-kill', 'Double Kill', 'positive'],
  ['triple-kill', 'Triple Kill', 'positive'],
  ['quadra-kill', 'Quadra Kill', 'positive'],
  ['penta-kill', 'Penta Kill', 'positive'],
  ['first-blood-positive', 'First Blood', 'positive'],
  ['first-blood-negative', 'First Blooded', 'negative'],
  ['level-advantage', 'Level Advantage', 'positive'],
  ['level-disadvantage', 'Level Disadvantage', 'negative'],
  ['item-advantage', 'Item Advantage', 'positive'],
  ['item-disadvantage', 'Item Disadvantage', 'negative'],
  ['early-game', 'Early Game', 'neutral'],
  ['mid-game', 'Mid Game', 'neutral'],
  ['late-game', 'Late Game', 'neutral'],
  ['turret-loss', 'Turret Loss', 'negative'],
  ['turret-taken', 'Turret Taken', 'positive'],
  ['dragon-kill', 'Dragon Kill', 'positive'],
  ['herald-kill', 'Herald Kill', 'positive'],
  ['baron-kill', 'Baron Kill', 'positive'],
  ['monster-steal', 'Monster Steal', 'positive'],
  ['monster-stolen', 'Monster Stolen', 'negative'],
  ['kill-under-tower', 'Kill Under Turret', 'positive'],
  ['death-under-tower', 'Death Under Turret', 'negative'],
  ['roaming', 'Roaming', 'positive'],
  ['ganked', 'Ganked', 'negative'],
  ['soul-obtained', 'Soul Obtained', 'positive'],
  ['damage-dealt-positive', 'Damage Dealt', 'positive'],
  ['damage-received-negative', 'Damage Received', 'negative'],
  ['heralds-holder', 'Heralds Holder', 'neutral'],
] as const satisfies [slug: string, title: string, type: HighlightTagPolarity][];

/**
 * A new row in the table extends this union by itself, and removing one breaks the build wherever
 * its slug is still listed.
 */
export type HighlightTagSlug = (typeof TAGS)[number][0];

export interface HighlightTagData {
  slug: HighlightTagSlug;
  title: string;
  /**
   * Starts as the table's polarity, but a copy made for display may say neutral instead.
   */
  type: HighlightTagPolarity;
}

/**
 * Built once when the module loads, so each title is whatever the translation returned at that
 * moment. The keys are plain strings so that a slug of unknown origin can be looked up.
 */
export const slugToTagDataMap: Readonly<Record<string, HighlightTagData>> = dictByKey(
  TAGS.map(([slug, title, type]) => ({ slug, title: t(title), type })),
  'slug',
);

/** Unknown slugs are dropped. */
export function connectMatchVideoHighlightTags(tagSlugs: Nullable<readonly string[]>): HighlightTagData[] {
  // Null or undefined gives an empty list. Order and duplicates are kept.
  return tagSlugs?.map((slug) => slugToTagDataMap[slug]).filter(isDef) ?? [];
}

export function getHighlightTagsTitles(tagSlugs: readonly string[]): string[] {
  // Can be shorter than the input, so don't pair titles with slugs by index.
  return connectMatchVideoHighlightTags(tagSlugs).map(({ title }) => title);
}

/** The tags that agree with the clip come first. Those that go against it follow, shown as neutral. */
export function getSortedTagsByGamePositivityType(
  tags: readonly HighlightTagData[],
  positivity: Nullable<'positive' | 'negative'>,
): HighlightTagData[] {
  // With a null positivity every positive and negative tag lands here, so the whole result is
  // shown as neutral.
  const against = tags.filter(({ type }) => type !== positivity && type !== 'neutral');
  // Each tag falls into exactly one group and keeps its order there. For a positive clip,
  // teamfight, first-death and solo-kill become solo-kill, first-death as neutral, then teamfight.
  // The spread matters: setting the type in place would change the shared entry for everybody.
  return [
    ...tags.filter(({ type }) => type === positivity),
    ...against.map((tag) => ({ ...tag, type: 'neutral' as const })),
    ...tags.filter(({ type }) => type === 'neutral'),
  ];
}
