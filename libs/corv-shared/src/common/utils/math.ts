import type { Point, Rect } from '@corvantile/framework/geometry';

/** In percent. */
export function calcWinRate(wins: number, losses: number): number {
  return calcPercent(wins + losses, wins);
}

export function calcKDA(kills: number, deaths: number, assists: number): number {
  return divide(kills + assists, deaths);
}

// @unused
export function calcKd(kills: number, deaths: number): number {
  return divide(kills, deaths);
}

/** Creep score per minute. */
// @unused
export function calcCsm(creepScore: number, durationSeconds: number): number {
  return durationSeconds > 0 ? creepScore / (durationSeconds / 60) : 0;
}

export function calcPercent(total: number, part: number): number {
  return total === 0 ? 0 : toPercent(part / total);
}

/** Dividing by 0 gives `a` itself, as a game without deaths counts like one with a single death. */
export function divide(a: number, b: number): number {
  return b === 0 ? a : a / b;
}

/** Halves go toward positive infinity. */
export function round(value: number, decimals: number): number {
  const factor = 10 ** decimals;
  return Math.round(value * factor) / factor;
}

/** `min` wins where the two bounds cross. */
export function clamp(value: number, min: number, max: number): number {
  return Math.max(min, Math.min(max, value));
}

export function calcAvg(value: number, count: number): number {
  return value === 0 || count === 0 ? 0 : value / count;
}

export function normalizeToThousand(value: number): number {
  return value / 1000;
}

export function toPercent(fraction: number): number {
  return fraction * 100;
}

/** All four edges belong to the rectangle. */
// @unused
export function isInBounds(point: Point, { x, y, width, height }: Rect): boolean {
  return point.x >= x && point.x <= x + width && point.y >= y && point.y <= y + height;
}

/** From 0 up to, but not including, `max`. */
export function randomInt(max: number): number {
  return randomIntBetween(0, max);
}

/** From `min` up to, but not including, `max`. */
export function randomIntBetween(min: number, max: number): number {
  return Math.floor(randomBetween(Math.ceil(min), Math.floor(max)));
}

/** A real number from `min` up to, but not including, `max`. */
export function randomBetween(min: number, max: number): number {
  return min + Math.random() * (max - min);
}
