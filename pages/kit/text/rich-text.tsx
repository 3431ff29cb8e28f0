/*
 * Draws texts whose tokens stand for game records. A token such as `{{champion.ysolde}}` reaches
 * `substituteStaticData`, which picks a dictionary by the token's type, looks up the key in it and
 * returns the matching inline view. `DescriptionMarkup` first rewrites a game description's own
 * tags as marked spans, then takes the same way through `RichText`. No state is kept here: the
 * records come in as an argument.
 */
import type { Nullable } from '@corvantile/corv-shared/common/types/lang';
import { ownValue } from '@corvantile/corv-shared/common/utils/object';
import { processInt } from '@corvantile/corv-shared/common/utils/processing';
import type { ReactElement } from 'react';
import { WinRate } from '../marks/win-rate';
import { cx } from '../theme/cx';
import {
  ChampionAbilityInline,
  ChampionInline,
  GameItemInline,
  PerkInline,
  SummonerSpellInline,
} from './inline-entities';
import { Markdown, type MarkdownProps } from './markdown';
import styles from './rich-text.module.css';

type Dictionary<Extra = unknown> = Nullable<
  Readonly<Record<string, Nullable<{ name?: Nullable<string> } & Extra>>>
>;

/** The records that a text's tokens name. */
export interface RichTextStaticData {
  championBySlug?: Dictionary;
  championAbilityBySlug?: Dictionary<{ activationKey?: Nullable<string> }>;
  gameItemsByRiotId?: Dictionary;
  perksByRiotId?: Dictionary;
  summonerSpellsBySlug?: Dictionary;
}

/**
 * Tags that `DescriptionMarkup` leaves as written. A name added here must also be handled by
 * `elementToView`, or its element is lost and just its content stays.
 */
const DESCRIPTION_ALLOWED_TAGS = new Set(['li', 'br', 'div', 'span', 'i', 'a', 'font']);
/**
 * The lookahead leaves the space or `>` in the text, so attributes and the closing bracket survive
 * the rewriting.
 */
const TAG_START = /<(\/?)([a-z-]+)(?=[ >])/gi;

/** Markdown whose tokens name champions, abilities, items, runes, spells and win rates. */
export function RichText(props: Omit<MarkdownProps<RichTextStaticData>, 'substitutionFunction'>) {
  return <Markdown substitutionFunction={substituteStaticData} {...props} />;
}

/** A description from the game, which has tags of its own, such as `<stats>` and `<magicDamage>`. */
export function DescriptionMarkup({
  markdownText,
  className,
}: Pick<MarkdownProps<never>, 'markdownText' | 'className'>) {
  // `<stats>40</stats>` becomes `<span data-tag="stats">40</span>`. Unchanged, `stats` would be
  // unknown to `elementToView`, which would keep the 40 but lose the mark that styles can hang on.
  const markup = markdownText?.replace(TAG_START, (start, slash: string, name: string) => {
    if (DESCRIPTION_ALLOWED_TAGS.has(name)) return start;
    return slash ? '</span' : `<span data-tag="${name}"`;
  });
  return <RichText markdownText={markup} className={cx(styles.description, className)} />;
}

/** One element that can bear a tooltip, or null for a token that names nothing in `data`. */
export function substituteStaticData(
  type: string,
  [key = '']: string[],
  data?: RichTextStaticData,
): ReactElement | null {
  const draw = <Extra,>(
    records: Dictionary<Extra>,
    view: (record: { name?: Nullable<string> } & Extra) => ReactElement,
  ) => {
    // Inherited names must not pass for records: the tests expect `{{champion.constructor}}` to
    // draw nothing.
    const record = ownValue(records, key);
    return record ? view(record) : null;
  };
  switch (type) {
    case 'champion':
    case 'champions':
      return draw(data?.championBySlug, ({ name }) => <ChampionInline slug={key} name={name} />);
    case 'championSpells':
    case 'champion_spells':
      return draw(data?.championAbilityBySlug, ({ name, activationKey }) => (
        <ChampionAbilityInline slug={key} name={name} abilityKey={activationKey} />
      ));
    case 'items':
      return draw(data?.gameItemsByRiotId, ({ name }) => <GameItemInline riotId={key} name={name} />);
    case 'perks':
      return draw(data?.perksByRiotId, ({ name }) => <PerkInline slug={key} name={name} />);
    case 'spells':
      return draw(data?.summonerSpellsBySlug, ({ name }) => <SummonerSpellInline slug={key} name={name} />);
    case 'winRate': {
      const winRate = processInt(key);
      // Needs no record, as the token holds the number itself. The check is against null, so a
      // rate of 0 still counts as a value.
      return winRate === null ? null : <WinRate winRate={winRate} />;
    }
    default:
      return null;
  }
}
