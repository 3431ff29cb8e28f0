export const SIZE = { width: 1920, height: 1080 };

/** The middle of a small opaque lamp, which `switchLamp` turns red or blue. */
export const LAMP = { x: 60, y: 60 };
export const switchLamp = (isRed: boolean) => `lamp.style.background = '${isRed ? 'red' : 'blue'}'`;

export const SPIN_FOR_EVER = `void lamp.animate({ rotate: '1turn' }, { duration: 1300, iterations: Infinity })`;

const widget = (place: string, content: string) =>
  `<div style="position: fixed; ${place}; padding: 12px; border-radius: 8px; background: rgb(16 18 40 / 0.85); color: white">${content}</div>`;
const icon = (index: number) =>
  `<span style="display: inline-block; width: 48px; height: 48px; margin: 4px; background: radial-gradient(hsl(${index * 37} 70% 60%), hsl(${index * 91} 60% 20%))">${index}</span>`;
const icons = (count: number) => Array.from({ length: count }, (_, index) => icon(index)).join('');

/** As full as a real overlay gets: three widgets, and a panel with 90 icons. */
export const PAGE = [
  '<div id="lamp" style="position: fixed; left: 40px; top: 40px; width: 40px; height: 40px; background: blue"></div>',
  widget('right: 20px; top: 80px; width: 240px', `Gold 4,210 ${icons(4)}`),
  widget('left: 20px; top: 400px; width: 180px', `Next item ${icons(6)}`),
  widget('right: 320px; bottom: 20px; width: 240px', `Camps ${icons(4)}`),
  widget('left: 460px; top: 220px; width: 1000px; height: 560px', icons(90)),
].join('');
