/*
 * Checks the slot geometry at both ends and the middle of the HUD scale, then the highlight box
 * derived from it.
 */
import { expect, test, vi } from 'vitest';
import { calcSkillHighlighterPosition, DefaultSkillBoxConfig, getSkillSlot } from './skill-box';

// In the last row the side is 45 at scale 0.5, times 1440 / 1080 gives 60.
test.each([
  ['R', 1, 1920, 1080, { x: 198, size: 54, clickArea: { x: 733, y: 894, width: 264, height: 54 } }],
  ['E', 0, 1920, 1080, { x: 88, size: 36, clickArea: { x: 809, y: 956, width: 176, height: 36 } }],
  ['W', 0.5, 2560, 1440, { x: 73, size: 60, clickArea: { x: 1028, y: 1233, width: 293, height: 60 } }],
] as const)('the slot of %s at HUD scale %s on %s × %s', (key, hudScale, width, height, slot) => {
  expect(getSkillSlot(key, DefaultSkillBoxConfig, hudScale, width, height)).toMatchObject(slot);
});

test('the box is placed in the pixels of a scaled overlay; the passive has none', async () => {
  // Dividing by `overlayScale` gives 1920 × 1080.
  const params = { championSlug: 'ahri', overlaySize: { width: 3840, height: 2160 }, overlayScale: 2 };
  const log = vi.fn();
  const position = await calcSkillHighlighterPosition({ ...params, skillToLearn: 'R' }, log);
  expect(position?.skillBox).toEqual({ x: 197, y: 0, width: 52, height: 53 });
  expect(await calcSkillHighlighterPosition({ ...params, skillToLearn: 'PASSIVE' }, log)).toBeNull();
  // Both calls share `log`, so the one entry is the passive's.
  expect(log).toHaveBeenCalledOnce();
});
