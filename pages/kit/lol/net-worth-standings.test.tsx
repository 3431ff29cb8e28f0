/*
 * Checks the order of the rows and the share that each hands to the stylesheet through --share.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { NetWorthStandings } from './net-worth-standings';

// In the second case the player without a champion has no row but still sets the scale: 500 / 2000
// = 0.25.
test.each([
  [{ a: 500, b: 1000 }, ['1', '0.5']],
  [{ a: 500, '': 2000 }, ['0.25']],
  [{ a: 0, b: 0 }, ['0', '0']],
])('the net worths %j fill %j of their rows', (worths, shares) => {
  const players = Object.entries(worths).map(([slug, netWorth]) => [
    slug,
    { championSlug: slug, championName: slug, level: 1, team: 'BLUE', netWorth },
  ]);
  render(<NetWorthStandings playersInfo={Object.fromEntries(players)} />);
  expect(screen.getAllByRole('listitem').map((row) => row.style.getPropertyValue('--share'))).toEqual(shares);
});
