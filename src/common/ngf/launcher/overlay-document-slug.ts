/*
 * Finds the overlay document that a manifest's in-game overlay window shows, or null when the
 * feature is off or its window has no such address.
 */
import { NGFGameFeaturesKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import { toGameUrlSegment } from '@corvantile/corv-shared/common/types/game-url';
import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';

/** The name in `/<game>/overlay/<name>`, the address of the manifest's overlay. Throws on a malformed escape. */
export function overlayDocumentSlug({ game, features, windows }: GameManifest): string | null {
  const feature = features?.[NGFGameFeaturesKey.IN_GAME_OVERLAY];
  if (!feature?.enable || typeof feature.windowKey !== 'string') return null;
  const address = windows[feature.windowKey]?.URL;
  if (!address) return null;

  // The base only lets a relative address parse. `pathname` carries no query or hash, so
  // `/<game>/overlay/main?x=1` still gives `main`.
  const { pathname } = new URL(address, 'https://base.invalid');
  const prefix = `/${toGameUrlSegment(game)}/overlay/`;
  const slug = pathname.startsWith(prefix) ? pathname.slice(prefix.length) : '';
  return slug && !slug.includes('/') ? decodeURIComponent(slug) : null;
}
