/*
 * Registers the three LoL backends with the GraphQL server and returns the object they share with
 * the caller. A new `dataSet` on that object reaches the static and dynamic resolvers, since they
 * read it through a function. Uploaded highlights are collected there too, and their files get
 * routes on the site.
 */
import { randomUUID } from 'node:crypto';
import { type GraphqlBackends, requireSignIn } from '../../backends/graphql-backends';
import type { DocumentStore } from '../../document-store/document-store';
import { LOL_DATA_SET, type LolDataSet } from '../data-set/data-set';
import { dynamicResolvers } from './dynamic-backend';
import { staticResolvers } from './static-backend';

export type UploadedHighlight = Record<string, unknown> & { video: File; preview: File };

export interface LolBackends {
  /** What the answers are made from. A benchmark puts `realSizeDataSet()` here. */
  dataSet: LolDataSet;
  /** Oldest first. */
  readonly highlights: UploadedHighlight[];
}

/** LoL's content store, player data and highlights. */
export function serveLolBackends(backends: GraphqlBackends, documents: DocumentStore): LolBackends {
  const lol: LolBackends = { dataSet: LOL_DATA_SET, highlights: [] };

  function uploadHighlight({ input }: { input: UploadedHighlight }) {
    // Both parts are checked before anything is kept, so a refused upload leaves neither a
    // highlight nor a route.
    if (![input.video, input.preview].every((part) => part instanceof File)) throw new Error('BAD_REQUEST');
    lol.highlights.push(input);
    // One id for both files, so that video and thumbnail sit under the same path and uploads don't
    // replace each other.
    const UUID = randomUUID();
    const serve = (name: string, file: File) =>
      backends.site.route(`/lol/clips/${UUID}/${name}`, () => new Response(file));
    return {
      UUID,
      videoURL: serve('video.mp4', input.video),
      thumbnailURL: serve('preview.jpeg', input.preview),
    };
  }

  backends.resolve(
    'lol-static',
    staticResolvers(() => lol.dataSet),
  );
  backends.resolve(
    'lol-dynamic',
    dynamicResolvers(() => lol.dataSet, documents),
  );
  backends.resolve('lol-highlights', {
    lol(_, caller) {
      // Must come before the return: the upload function is handed out after the sign-in check has
      // passed.
      requireSignIn(caller);
      return { uploadHighlight };
    },
  });
  return lol;
}
