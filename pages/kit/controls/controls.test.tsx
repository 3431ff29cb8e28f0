/*
 * Exercises the buttons, links, tabs and drop-down list through simulated events, against the fake
 * desktop page that `desktopPage` sets up. Most checks compare what the handlers, the bridge and
 * the analytics have received, so a call too many fails as well as one too few.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { APP_ORIGIN, desktopPage } from '../kit.fixture';
import { AppLink, type AppLinkProps } from './app-link';
import { Button } from './button';
import { SelectDropdown } from './select-dropdown';
import { Tab, Tabs } from './tabs';

test('a button reports its clicks, and ignores them while it loads', () => {
  const { tracked } = desktopPage();
  const onClick = vi.fn();
  const { rerender } = render(<Button loading onClick={onClick} />);
  fireEvent.click(screen.getByRole('button'));
  rerender(<Button color="error" analyticsButtonName="drop" onClick={onClick} />);
  fireEvent.click(screen.getByRole('button'));
  // Both clicks share one handler, so a single call shows that the one during loading was dropped.
  expect(onClick).toHaveBeenCalledOnce();
  expect(tracked).toEqual([['Button clicked', { Type: 'Error', Slug: 'drop' }]]);
});

// Each row holds the link's props, the address expected in the default browser, and the game and
// path expected for a game window. `/login` names no game and goes to the browser, `#top` stays on
// the page and calls neither, and `ms-settings:display` is dropped because it is no web address.
test.each<[AppLinkProps, browser: string[], gameWindow: string[]]>([
  [{ to: '/lol/a', target: '_blank' }, [`${APP_ORIGIN}/lol/a`], []],
  [{ to: 'https://other.example/lol/a' }, ['https://other.example/lol/a'], []],
  [{ to: `${APP_ORIGIN}.evil.example/lol/a` }, [`${APP_ORIGIN}.evil.example/lol/a`], []],
  [{ to: `${APP_ORIGIN}/tft/a?b` }, [], ['tft', '/tft/a?b']],
  [{ to: '//evil.example/lol/a' }, [`${APP_ORIGIN}//evil.example/lol/a`], []],
  [{ to: '/\t\\evil.example/lol/a' }, [`${APP_ORIGIN}/\t\\evil.example/lol/a`], []],
  [{ to: '/login' }, [`${APP_ORIGIN}/login`], []],
  [{ to: '#top' }, [], []],
  [{ to: 'ms-settings:display', isExternal: true }, [], []],
])('the link %j leaves the page where it is', (props, browser, gameWindow) => {
  const { bridge } = desktopPage();
  render(<AppLink {...props} />);
  // `fireEvent.click` returns false when the default was prevented, which means that the page did
  // not navigate.
  expect(fireEvent.click(screen.getByRole('link'))).toBe(false);
  expect(bridge.openURLInDefaultBrowser.mock.calls.flat()).toEqual(browser);
  expect(bridge.changeActiveWindowByGameAndNavigate.mock.calls.flat()).toEqual(gameWindow);
});

test('a disabled tab runs its own handler and nothing else', () => {
  const { bridge, tracked } = desktopPage();
  const [onChange, onClick] = [vi.fn(), vi.fn()];
  render(
    <Tabs value={1} onChange={onChange} variant="page">
      <Tab value={2} label="Locked" link={{ to: '/lol/locked' }} isDisabled onClick={onClick} />
      <Tab value={3} label="Open" link={{ to: '/lol/open' }} />
    </Tabs>,
  );
  for (const tab of screen.getAllByRole('tab')) fireEvent.click(tab);
  expect(onClick).toHaveBeenCalledOnce();
  // Both tabs were clicked, but only the value of the open one arrives.
  expect(onChange.mock.calls).toEqual([[3]]);
  expect(tracked).toEqual([['Tab clicked', { Type: 'page', Value: '3' }]]);
  expect(bridge.changeActiveWindowByGameAndNavigate.mock.calls).toEqual([['lol', '/lol/open']]);
});

const RANKS = [
  { slug: 1, name: 'Iron' },
  { slug: 2, name: 'Bronze', isDisabled: true },
  { slug: 3, name: 'Silver' },
  { slug: 4, name: 'Gold' },
];

/**
 * Renders the list with Iron selected and opens it by a click on its face.
 */
function selectBed() {
  const onChange = vi.fn();
  const { tracked } = desktopPage();
  render(<SelectDropdown options={RANKS} selectedSlug={1} onChange={onChange} analyticsFilterName="Rank" />);
  const face = screen.getByRole('combobox');
  // A `detail` of 1 stands for a mouse click. A press of Enter on a button gives a click with 0.
  fireEvent.click(face, { detail: 1 });
  return { onChange, tracked, face };
}

test('a drop-down lists the other options, and reports one choice', () => {
  const { onChange, tracked } = selectBed();
  const options = screen.getAllByRole('option');
  expect(options.map((option) => option.textContent)).toEqual(['Bronze', 'Silver', 'Gold']);
  // Bronze is disabled, so this click neither chooses nor closes, and Gold can still be clicked
  // next.
  fireEvent.click(screen.getByText('Bronze'));
  fireEvent.click(screen.getByText('Gold'));
  expect(onChange.mock.calls).toEqual([[RANKS[3]]]);
  expect(tracked).toEqual([['Filter used', { Type: 'Rank', Value: '4' }]]);
  expect(screen.queryByRole('listbox')).toBeNull();
});

// From the top, the arrow passes over the disabled Bronze to Silver, while a letter jumps to the
// name that begins with it.
test.each([
  ['ArrowDown', 'Silver'],
  ['g', 'Gold'],
])('the key %s and Enter choose %s', async (key, name) => {
  const { onChange, face } = selectBed();
  fireEvent.keyDown(face, { key });
  // The active option is marked with a delay, and choosing before that would miss it.
  await waitFor(() => expect(document.querySelector('[data-active=true]')?.textContent).toBe(name));
  fireEvent.click(face, { detail: 0 });
  expect(onChange).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ name }));
});

test('a press outside closes the list without a choice', () => {
  const { onChange } = selectBed();
  // The press alone closes the list; no release or click follows.
  fireEvent.mouseDown(document.body);
  expect(screen.queryByRole('listbox')).toBeNull();
  expect(onChange).not.toHaveBeenCalled();
});
