/*
 * Feeds a VideoTracker a series of positions and compares the full list of analytics calls. The
 * title of a case doubles as its link, because the tracker keeps the last position per link for
 * the whole module.
 */
import { expect, test } from 'vitest';
import { desktopPage } from '../kit.fixture';
import { VideoTracker } from './video-tracker';

test.each([
  ['played through, with a step back', 100, [1, 50, 40, 60, 95], ['50%', '90%']],
  ['with one leap', 100, [1, 99], ['50%', '90%']],
  ['first reported past the half', 100, [60, 70], []],
  ['without a duration', 0, [1, 2], []],
])('a video %s', (link, duration, positions, marks) => {
  const { tracked } = desktopPage();
  const tracker = new VideoTracker(link);
  for (const position of positions) {
    tracker.started();
    tracker.progressed(position, duration);
  }
  expect(tracked).toMatchObject([
    ['Video started', { Link: link }],
    ...marks.map((Perc) => ['Video watched', { Perc }]),
  ]);
});
