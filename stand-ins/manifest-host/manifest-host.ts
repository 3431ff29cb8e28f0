import type { GameManifest } from '@corvantile/corv-shared/desktop/manifest/manifest.types';
import type { StandInContext } from '../kit/stand-in-context';
import { standInManifests } from './stand-in-manifests';

/** Serves the manifest list. */
export async function startManifestHost(context: StandInContext) {
  const site = await context.openSite();
  let list = standInManifests;
  context.env.GAME_MANIFEST_URL = site.route('/desktop/manifest.json', () => Response.json(list));

  /** Replaces the whole list. The app learns of it at its next download. */
  const publish = (...manifests: GameManifest[]) => void (list = manifests);
  return { site, publish, gameIds: () => list.flatMap(({ gameIds }) => gameIds) };
}
