/*
 * Maps the name of a stat to an icon file and a CSS filter, and draws the two as one tinted
 * picture. The names, their type and the table of looks are tied together by the compiler, while a
 * plain string is checked at run time before the table is read.
 */
import { itemCategory } from '@corvantile/game-lol/format/game-images';
import { Picture } from '../images/picture';

export const TftStatName = {
  Armor: 'armor',
  AttackDamage: 'attack-damage',
  AttackSpeed: 'attack-speed',
  Critical: 'crit',
  CriticalDodge: 'crit-dodge',
  CriticalDamage: 'crit-damage',
  MagicResist: 'magic-resist',
  Health: 'health',
  Mana: 'mana',
  ManaRegen: 'mana-regen',
  Omnivamp: 'omnivamp',
  DamageAmp: 'damage-amp',
  Durability: 'durability',
  SpellDamage: 'spell-damage',
} as const;
export type TftStatName = (typeof TftStatName)[keyof typeof TftStatName];

/** The filter that turns an icon of any colour into one colour. */
const tint = (...[invert, sepia, saturate, hue, brightness, contrast]: number[]) =>
  `brightness(0%) invert(${invert}%) sepia(${sepia}%) saturate(${saturate}%) hue-rotate(${hue}deg) brightness(${brightness}%) contrast(${contrast}%)`;

type Look = [icon: string, filter: string];
/**
 * The arguments become `brightness(0%) invert(59%) sepia(35%) saturate(3081%) hue-rotate(323deg)
 * brightness(108%) contrast(105%)`. The leading `brightness(0%)` turns the icon black, so its own
 * colours have no effect on the result.
 */
const CRITICAL: Look = ['crit-chance', tint(59, 35, 3081, 323, 108, 105)];
const MANA: Look = ['mana', tint(64, 93, 1615, 158, 99, 93)];

/**
 * A stat name without an entry here does not compile. The filter `'initial'` means no filter, so
 * those icons keep their own colours.
 */
const LOOKS: Record<TftStatName, Look> = {
  armor: ['armor', tint(63, 44, 4555, 326, 101, 89)],
  'attack-damage': ['attack-damage', tint(50, 60, 413, 344, 95, 86)],
  'attack-speed': ['attack-speed', tint(93, 71, 7093, 317, 101, 91)],
  crit: CRITICAL,
  'crit-dodge': CRITICAL,
  'crit-damage': CRITICAL,
  'magic-resist': ['magic-resist', tint(98, 37, 5874, 249, 88, 84)],
  health: ['health', tint(37, 64, 2874, 131, 94, 75)],
  mana: MANA,
  'mana-regen': MANA,
  'spell-damage': ['ability-power', tint(88, 38, 375, 105, 101, 104)],
  omnivamp: ['omnivamp', 'initial'],
  'damage-amp': ['damage-amp', 'initial'],
  durability: ['durability', 'initial'],
};

/**
 * Own keys only: with `in`, an inherited name such as `toString` would pass, and taking its look
 * apart would throw.
 */
export const isTftStatName = (name: string): name is TftStatName => Object.hasOwn(LOOKS, name);

export function TftStatIcon({
  name,
  size = 30,
  className,
}: {
  name: string;
  size?: number;
  className?: string;
}) {
  if (!isTftStatName(name)) return null;
  const [icon, filter] = LOOKS[name];
  return (
    <Picture
      src={itemCategory(icon)}
      alt="spell icon"
      isCutOut
      size={size}
      className={className}
      style={{ filter }}
    />
  );
}
