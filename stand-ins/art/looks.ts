import { pick } from './svg';

/** What a picture shows: the name of a Game Icons glyph, and the hue of the light behind it. */
export interface Look {
  glyph: string;
  hue: number;
}

/** A picture's subject. The slug seeds its details, such as the rays behind it. */
export interface Subject extends Look {
  slug: string;
}

/** Picked by hand, so that none resembles a known character. */
const POOLS = {
  face: `barbute brutal-helm cowled dragon-head dwarf-face elf-helmet female-vampire fox-head goblin-head
    golem-head horned-helm kenku-head lynx-head medusa-head monk-face ninja-head oni orc-head
    pirate-captain samurai-helmet spartan-helmet spiked-dragon-head tiger-head triton-head viking-head
    warlock-hood warlord-helmet witch-face wizard-face wolf-head woman-elf-face eagle-head deer-head
    bear-head barbarian tribal-mask`,
  item: `broadsword battle-axe crossbow bow-arrow breastplate chain-mail cape gauntlet crystal-wand
    wizard-staff spell-book gem-pendant skull-ring power-ring round-shield templar-shield crystal-ball
    magic-potion hourglass plain-dagger trident warhammer scythe flanged-mace belt-armor winged-sword
    crown lantern-flame emerald katana shoulder-armor tribal-pendant`,
  ability: `fireball ice-bolt lightning-arc tornado sword-spin magic-swirl thunder-struck fire-wave snowflake-2
    shield-reflect comet-spark claw-slashes meteor-impact wave-strike poison-gas beams-aura sonic-boom
    vine-whip arrow-cluster star-swirl implosion sunbeams whirlwind shadow-follower`,
  rune: `triquetra sun-priest eclipse-flare moon-orbit oak-leaf vortex fangs third-eye triple-yin
    crystal-shine eye-shield feather lightning-helix rune-stone spiral-bloom`,
  synergy: `crossed-swords shield flame snowflake-1 moon sun oak-leaf paw-print crown anvil water-drop feather
    high-shot fairy-wand anchor gears`,
  augment: `two-coins upgrade rolling-dices open-treasure-chest heart-plus muscle-up swords-emblem anvil-impact
    clover sands-of-time cut-diamond gift-trap targeting angel-wings laurel-crown magic-portal`,
  profile: `owl raven fox-head stag-head octopus butterfly scorpion sea-dragon lotus-flower mushroom-gills
    castle galleon`,
};

const HUES = [355, 18, 38, 95, 150, 178, 200, 222, 262, 290, 325];

export type SubjectKind = keyof typeof POOLS;

/** For a slug that no data set gives a look. Two slugs may get the same. */
export function inventSubject(kind: SubjectKind, slug: string): Subject {
  return { slug, glyph: pick(slug, POOLS[kind].split(/\s+/)), hue: pick(`hue ${slug}`, HUES) };
}
