/*
 * Turns one token of a combo into an icon. Items are tried first, then the Predator rune, both
 * without a key label; what remains goes through a chain of spells, attacks and finally the
 * champion's own abilities, and gets a label in its key's colour.
 */
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { t } from '@corvantile/corv-shared/common/i18n/translate';
import { createDict } from '@corvantile/corv-shared/common/utils/object';
import { recallIcon } from '@corvantile/game-lol/format/game-images';
import type { LcChampionAbility } from '@corvantile/game-lol/live-companion/static-data';
import { getChampionAbilityLabelAndColor } from '@corvantile/game-lol/rules/champions/skill-keys';
import { Icon } from '@corvantile/kit/images/icon';
import { Picture } from '@corvantile/kit/images/picture';
import type { ReactNode } from 'react';
import {
  ChampionAbilityIcon,
  ItemIconWithTooltip,
  PerkIconWithTooltip,
  SummonerSpellIconWithTooltip,
} from '../../entities/icons';
import styles from './skills.module.css';

const SIZE = 48;
const PREDATOR_RIOT_ID = 8124;

const comboItemRiotIds = createDict({
  Zhonyas: '3157',
  Tiamat: '3077',
  Titanic: '3748',
  TwinShadows: '3905',
  Protobelt: '3152',
  Bork: '3153',
  Ward: '3340',
  Gunblade: '3146',
  GargoylesStoneplate: '3193',
  RighteousGlory: '3800',
});

interface Props {
  /** One token of a combo. An unknown one draws nothing. */
  skill: string;
  abilities: readonly LcChampionAbility[];
}

export function ComboStepIcon({ skill, abilities }: Props) {
  // The lookup is by exact spelling, case included, unlike the ability keys further down.
  const itemId = comboItemRiotIds[skill];
  if (itemId) return <ItemIconWithTooltip riotId={itemId} name={t(skill)} size={SIZE} />;
  if (skill === 'Predator')
    return <PerkIconWithTooltip riotId={PREDATOR_RIOT_ID} name={t(skill)} size={SIZE} />;
  const keyed = keyAndIconOf(skill, abilities);
  // Null from the lookup passes straight through, and React draws nothing for it.
  return keyed && <KeyLabeledIcon label={keyed[0]}>{keyed[1]}</KeyLabeledIcon>;
}

function keyAndIconOf(skill: string, abilities: Props['abilities']): [label: string, icon: ReactNode] | null {
  const spell = (slug: string, name: string) => (
    <SummonerSpellIconWithTooltip slug={slug} name={t(name)} size={SIZE} />
  );
  const attack = (src: string, alt: string) => <Icon src={src} alt={alt} size={24} />;
  // Used where case shouldn't matter: "flash" and "aa" are recognised, whereas "Ignite" and
  // "Recall" are compared as written.
  const key = skill.toUpperCase();
  if (key === 'F' || key === 'FLASH') return ['F', spell('SummonerFlash', 'Summoner Flash')];
  if (skill === 'Ignite') return ['I', spell('SummonerDot', 'Summoner Dot')];
  if (skill === 'Recall')
    return ['B', <Picture key="recall" src={recallIcon()} alt="recall icon" size={SIZE} />];
  if (key === 'AA') return [skill, attack(figmaIcon('vrx-skill', 'fighting-default'), 'fighting icon')];
  if (key === 'EAA')
    return [skill, attack(figmaIcon('lol-specific-icons', 'lol-enchanted-aa'), 'enchanted attack icon')];
  // Takes the first match, so for a champion with two abilities on a key the icon is that of the
  // first. The label keeps the token's own case: "q" finds the ability on Q and is passed on as
  // "q".
  const ability = abilities.find(({ activationKey }) => activationKey.toUpperCase() === key);
  return ability
    ? [skill, <ChampionAbilityIcon key={ability.slug} slug={ability.slug} name={ability.name} size={SIZE} />]
    : null;
}

function KeyLabeledIcon({ label, children }: { label: string; children: ReactNode }) {
  // The printed letter is the one this call returns, not the label itself.
  const [color, letter] = getChampionAbilityLabelAndColor(label);
  return (
    <span className={styles.keyed}>
      {children}
      <span className={styles.key} style={{ color }}>
        {letter}
      </span>
    </span>
  );
}
