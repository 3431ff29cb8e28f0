/*
 * Draws a tier as a picture, and as a badge only where the surrounding context allows tiers.
 */
import { figmaIcon } from '@corvantile/corv-shared/common/format/figma-icons';
import { use } from 'react';
import { Picture } from '../images/picture';
import { TierIcon, TiersContextProvider } from '../marks/tier-icon';

const LETTERS = new Set(['S', 'A', 'B', 'C', 'D']);

interface Look {
  /** In pixels. */
  size?: number;
  className?: string;
}

export function TierLetterIcon({ tier, size = 32, className }: { tier: string } & Look) {
  // The check ignores case: `s` and `S` both load `tier-s`. A tier outside the five letters, such
  // as `M`, is left to `TierIcon`, which gets it unchanged.
  if (!LETTERS.has(tier.toUpperCase())) return <TierIcon level={tier} size={size} className={className} />;
  const src = figmaIcon('ngf-tiers', `tier-${tier.toLowerCase()}`);
  return <Picture src={src} alt={tier} loading="lazy" isCutOut size={size} className={className} />;
}

export function TierBadge({ letter, ...look }: { letter: string } & Look) {
  return use(TiersContextProvider).isTiersAllowed ? <TierLetterIcon tier={letter} {...look} /> : null;
}
