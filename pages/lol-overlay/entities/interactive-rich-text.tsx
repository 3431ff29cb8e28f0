/*
 * Renders advice written in markdown and hangs tooltips on the entities it names. The kit's own
 * substitution runs first and makes the inline element; the type of the placeholder then decides
 * which tooltip wraps it.
 */
import { Markdown } from '@corvantile/kit/text/markdown';
import { type RichTextStaticData, substituteStaticData } from '@corvantile/kit/text/rich-text';
import { cloneElement, type ComponentProps, type ReactElement } from 'react';
import { AbilityTooltip, ItemTooltip, PerkTooltip, SummonerSpellTooltip } from './tooltips';
import styles from './icons.module.css';

interface Props {
  markdownText: string;
  meta: RichTextStaticData;
  className?: string;
}

/** A text of advice, in which each ability, item, rune and spell bears its tooltip. */
export function InteractiveRichText({ meta, ...props }: Props) {
  return (
    <Markdown rtStaticDataProps={meta} substitutionFunction={substituteStaticDataWithTooltips} {...props} />
  );
}

function substituteStaticDataWithTooltips(type: string, args: string[], data?: RichTextStaticData) {
  const inline = substituteStaticData(type, args, data) as ReactElement<ComponentProps<'span'>> | null;
  if (!inline) return null;
  // The first argument identifies the entity: a slug for abilities, an id for items and runes,
  // either one for spells.
  const [key = ''] = args;
  const anchor = cloneElement(inline, { className: styles.explained });
  switch (type) {
    case 'championSpells':
    case 'champion_spells':
      return <AbilityTooltip slug={key}>{anchor}</AbilityTooltip>;
    case 'items':
      return <ItemTooltip riotId={key}>{anchor}</ItemTooltip>;
    case 'perks':
      return <PerkTooltip riotId={key}>{anchor}</PerkTooltip>;
    case 'spells':
      return <SummonerSpellTooltip slug={key}>{anchor}</SummonerSpellTooltip>;
    // Other types keep the kit's element as it was, without the class that marks a tooltip.
    default:
      return inline;
  }
}
