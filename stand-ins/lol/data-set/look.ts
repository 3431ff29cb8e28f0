/** How the stand-in CDN draws a record: the name of a glyph from Game Icons, on a glow of this hue. */
export interface Look {
  glyph: string;
  /** From 0 to 359. */
  hue: number;
}
