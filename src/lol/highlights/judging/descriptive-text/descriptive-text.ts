/*
 * Turns a highlight's figures into one displayable sentence. The figures become a map of ready
 * texts, absent ones left out, and that map decides which templates of the tag may be drawn. If no
 * body can be filled, a general intro and body chosen by the highlight's sign take over, and null
 * remains when either of those is lacking. Draws are random, so equal input may give different
 * sentences.
 */
import { HOUR, SECOND } from '@corvantile/corv-shared/common/consts/time';
import { formatDuration } from '@corvantile/corv-shared/common/format/duration';
import { isDef, type Nullable } from '@corvantile/corv-shared/common/types/lang';
import { randomInt } from '@corvantile/corv-shared/common/utils/math';
import type {
  DescriptiveText,
  DescriptiveTextsPlaceholders,
} from '@corvantile/game-lol/live-companion/static-data';
import type { Dict } from '@corvantile/game-lol/rules/content';
import type { HighlightMetricValue } from './metrics-service';

const PLACEHOLDER = /\{\{([^}]+)\}\}/g;

/** The sentences of the content store. Either part is null when it could not be loaded. */
export interface DescriptiveContent {
  descriptiveTexts: Dict<DescriptiveText> | null;
  descriptiveTextsPlaceholders: DescriptiveTextsPlaceholders | null;
}

export interface DescriptiveTextResult {
  /** Each figure in it stands in a `<span>`. */
  text: string;
  /** True for a general sentence that says nothing of this highlight. */
  isPlaceholder: boolean;
}

/** One of the sentences for the highlight's leading tag with its figures filled in, or else a general one. */
export function getDescriptiveText(
  metrics: HighlightMetricValue | null,
  { descriptiveTexts, descriptiveTextsPlaceholders: general }: DescriptiveContent,
  isHighlightPositive: boolean,
): DescriptiveTextResult | null {
  const templates = metrics && descriptiveTexts?.[metrics.tag];
  const text = templates && fillTemplate(templates, textPropsOf(metrics));
  if (text) return { text, isPlaceholder: false };

  const intro = getRandomText(
    textsOf(isHighlightPositive ? general?.positiveIntros : general?.negativeIntros),
  );
  const body = getRandomText(
    textsOf(isHighlightPositive ? general?.positiveBodies : general?.negativeBodies),
  );
  return intro && body ? { text: `${intro} ${body}`, isPlaceholder: true } : null;
}

function fillTemplate(
  { intros, bodies }: DescriptiveText,
  props: ReadonlyMap<string, string>,
): string | undefined {
  // The body decides: without one there is no text, while a missing intro merely leaves the body
  // standing alone.
  let body = getRandomText(filterTextsList(textsOf(bodies), props));
  if (!body) return undefined;
  // The replacement is a function because a string would have patterns such as `$&` expanded, and
  // a champion's name has to appear as it is.
  for (const [name, value] of props) body = body.replace(`{{${name}}}`, () => `<span>${value}</span>`);
  const intro = getRandomText(textsOf(intros));
  return intro ? `${intro} ${body}` : body;
}

/** The templates that can be filled; of those the ones that use every figure, if there are any. */
function filterTextsList(templates: readonly string[], props: ReadonlyMap<string, string>): string[] {
  const namesIn = (template: string) => [...template.matchAll(PLACEHOLDER)].map(([, name]) => name!);
  // With tier, startTime and championName known, `{{tier}}` passes and `{{value}}` fails, since
  // its figure is absent.
  const fillable = templates.filter((template) => {
    const names = namesIn(template);
    return names.length <= props.size && names.every((name) => props.has(name));
  });
  // Of `{{tier}}` and a template naming all three figures, the second alone is kept.
  const complete = fillable.filter((template) => namesIn(template).length === props.size);
  return complete.length > 0 ? complete : fillable;
}

function textPropsOf(metrics: HighlightMetricValue): Map<string, string> {
  const { value, valueReverse, timestamp, tier, gamePhase, damageDealt, damageReceived, championName } =
    metrics;
  const whole = (figure: number | undefined, unit = '') => isDef(figure) && `${Math.round(figure)}${unit}`;
  const props = {
    value: whole(value, '%'),
    valueReverse: whole(valueReverse, '%'),
    startTime: timestamp !== 0 && formatStartTime(Math.round(timestamp)),
    tier: tier.charAt(0) + tier.slice(1).toLowerCase(),
    gamePhase: gamePhase && `${gamePhase} game`,
    damageDealt: whole(damageDealt),
    damageReceived: whole(damageReceived),
    championName,
  };
  // False, null, undefined and empty texts fall out here, so a name in the map always has
  // something to show.
  return new Map(Object.entries(props).flatMap(([name, text]) => (text ? [[name, text]] : [])));
}

function formatStartTime(seconds: number): string {
  const ms = seconds * SECOND;
  // 3725 s get an hour part, 01:02:05, while 100 s are shown as 01:40.
  return formatDuration(ms, ms >= HOUR ? 'HH:mm:ss' : 'mm:ss');
}

function textsOf(records: Nullable<readonly { text: string | null }[]>): string[] {
  return records?.map(({ text }) => text).filter(isDef) ?? [];
}

/**
 * An empty list yields undefined, which is how callers learn that there is nothing to draw.
 */
function getRandomText(texts: readonly string[]): string | undefined {
  return texts[randomInt(texts.length)];
}
