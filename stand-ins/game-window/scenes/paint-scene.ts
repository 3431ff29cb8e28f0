import { embeddedFont } from '../../art/glyphs';
import { svg } from '../../art/svg';
import { HEIGHT, PAINTS } from './shapes';

/** An SVG that is shown as a picture can load nothing, so it carries its fonts and the CDN's pictures. */
export function paintScene(
  shapes: string,
  width: number,
  pictureAt: (path: string) => string | undefined,
): string {
  const carried = shapes.replace(/href="cdn:([^"]+)"/g, (_href, path: string) => {
    const picture = pictureAt(path);
    if (!picture) throw new Error(`a scene asks for ${path}, which the CDN does not have`);
    // It fills its box by its own rule, not by that of the element that shows it.
    const cropped = picture.replace('<svg ', '<svg preserveAspectRatio="xMidYMid slice" ');
    return `href="data:image/svg+xml;base64,${Buffer.from(cropped).toString('base64')}"`;
  });
  return svg(width, HEIGHT, embeddedFont('Roboto', 500), embeddedFont('Oswald', 500), PAINTS, carried);
}
