import { readFileSync } from 'node:fs';
import { inventSubject, type Look, type SubjectKind } from '../art/looks';
import { watermark } from '../art/watermark';
import { makeClip } from '../capture-helpers/video/make-clip';
import type { Site, SiteRequest } from '../kit/site';
import type { StandInContext } from '../kit/stand-in-context';
import { createPainter } from './pictures';

const VIDEO_PATH = /\/video\/.+\.(?:mp4|webm)$/;
/** The only pictures that are not drawn: screenshots of the overlay's own widgets. */
const PREVIEW_PATH =
  /\/overlay-welcome-popup\/((?:game-overview|player-overview|matchup-info)-preview)\.png$/;
const BITMAP_PATH = /\.(?:png|jpg|webp)$/;
const VIDEO_FORMAT = { width: 384, height: 216, fps: 10 };
const WATERMARK_PATH = /\/game-highlights\/watermark-logo-(1080|720)p\.png$/;

/** Without the first, a picture draws nothing as a mask; a real CDN must send it too. */
const HEADERS = { 'access-control-allow-origin': '*', 'cache-control': 'max-age=3600' };

/** Pictures and videos, drawn when they are asked for. A browser goes by their type and not by their extension. */
export class Cdn {
  /** The paths that were asked for in vain. A story fails on any. */
  readonly misses = new Set<string>();
  #bitmap: Uint8Array<ArrayBuffer> | undefined;
  readonly #looks = new Map<string, Look>();
  readonly #paint = createPainter((kind, slug) => ({
    ...inventSubject(kind, slug),
    ...this.#looks.get(keyOf(kind, slug)),
  }));

  private constructor(readonly site: Site) {}

  static async start(context: StandInContext): Promise<Cdn> {
    const cdn = new Cdn(await context.openSite());
    cdn.site.route('/*', (request) => cdn.#answer(request));
    context.env.CDN_URL = context.env.GAME_DATA_MIRROR_URL = cdn.site.origin;
    return cdn;
  }

  /** A data set says how its record looks; any other slug gets a look by chance. */
  describe(kind: SubjectKind, slug: string | number, { glyph, hue }: Look): void {
    this.#looks.set(keyOf(kind, slug), { glyph, hue });
  }

  /**
   * For benchmarks: one real bitmap answers every path that names one. Each SVG is a whole document to a page,
   * and a set's thousand of them would outweigh all that is measured.
   */
  serveBitmaps(): void {
    this.#bitmap = new Uint8Array(watermark(64));
  }

  /** The SVG at a path, for whoever draws it into a picture of their own. */
  picture(path: string): string | undefined {
    return this.#paint(path);
  }

  #answer({ url }: SiteRequest): Response {
    if (VIDEO_PATH.test(url.pathname)) {
      return new Response(new Uint8Array(makeClip(VIDEO_FORMAT, 30)), {
        headers: { ...HEADERS, 'content-type': 'video/mp4' },
      });
    }
    const [, videoHeight] = WATERMARK_PATH.exec(url.pathname) ?? [];
    if (videoHeight) {
      return new Response(new Uint8Array(watermark(Number(videoHeight) / 15)), {
        headers: { ...HEADERS, 'content-type': 'image/png' },
      });
    }
    const preview = PREVIEW_PATH.exec(url.pathname)?.[1];
    if (preview) {
      return new Response(readFileSync(new URL(`../art/previews/${preview}.webp`, import.meta.url)), {
        headers: { ...HEADERS, 'content-type': 'image/webp' },
      });
    }
    if (this.#bitmap && BITMAP_PATH.test(url.pathname))
      return new Response(this.#bitmap, { headers: { ...HEADERS, 'content-type': 'image/png' } });
    const picture = this.#paint(url.pathname);
    if (picture) return new Response(picture, { headers: { ...HEADERS, 'content-type': 'image/svg+xml' } });
    this.misses.add(url.pathname);
    return new Response('Not found', { status: 404 });
  }
}

const keyOf = (kind: SubjectKind, slug: string | number) => `${kind} ${String(slug).toLowerCase()}`;
