/*
 * Checks the text views by rendering them and reading the resulting page. `draw` renders a
 * `RichText` that knows a single champion, and the tables compare its text or HTML with what a
 * reader should get. The later tests go through the tooltip card, `Markdown` itself and the two
 * sentence helpers.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { desktopPage } from '../kit.fixture';
import { EntityTooltipCard } from './entity-tooltip-card';
import { escapeMarkdown } from './escape-markdown';
import { Markdown } from './markdown';
import { RichText } from './rich-text';
import { translateWithElements, tWithElements } from './translate-with-elements';

const DATA = { championBySlug: { ysolde: { name: 'Ysolde' } } };
const draw = (text: string) => render(<RichText markdownText={text} rtStaticDataProps={DATA} />).container;

// In the second row an unknown key, an inherited property name, an absent dictionary and an
// unknown type all vanish, which leaves the two spaces of `a  b`. In the fourth, `{{name}}` has no
// dot and so is plain text.
test.each([
  ['Fear {{champion.ysolde}} early', 'Fear Ysolde early'],
  ['a {{champion.nobody}}{{champion.constructor}}{{items.1}}{{unknown.x}} b', 'a  b'],
  ['{{winRate.65}} {{winRate.100}}{{winRate.x}}', '65.0% 100%'],
  ['{{name}} {{champion ysolde}}', '{{name}} {{champion ysolde}}'],
  ['**{{circled.3}}**', '3'],
])('%s reads %s', (text, shown) => {
  expect(draw(text).textContent).toBe(shown);
});

// The word `evil` stands in the parts that must vanish, be they addresses, attributes or content,
// so one search covers a row.
test.each([
  '<script>evil()</script>',
  '<img src="https://cdn.example/a.png" onerror="evil()">',
  '<img src="//evil/share/a.png"><img src="file:///evil">',
  '<iframe srcdoc="evil"></iframe><object data="evil"></object><embed src="evil">',
  '<svg><a href="evil">evil</a></svg><style>evil{}</style>',
  '<div style="background:url(evil)" class="evil" id="evil" onclick="evil()">a</div>',
  '<form action="evil"><input formaction="evil"></form><meta http-equiv="refresh" content="0;evil">',
  '<font color="red;background:url(evil)">a</font>',
])('nothing harmful is left of %s', (text) => {
  // Reads the HTML, not the text, because attributes count too.
  expect(draw(text).innerHTML).not.toContain('evil');
});

test('links open outside the overlay, and only web addresses', () => {
  const { bridge } = desktopPage();
  draw('[web](https://guide.example/a) [program](steam://run/1) <a href="file:///C:/a.exe">file</a>');
  // `fireEvent.click` returns false when a handler prevented the default, so none of the three
  // links may navigate the page itself.
  for (const name of ['web', 'program', 'file']) expect(fireEvent.click(screen.getByText(name))).toBe(false);
  expect(bridge.openURLInDefaultBrowser.mock.calls).toEqual([['https://guide.example/a']]);
});

test.each([
  '<b>x</b>',
  '[a](https://a.example)',
  '**a_b_** &amp;',
  'www.a.example',
  '{{{winRate.5}}',
  '# 1. `a`',
])('the escaped name %s is shown letter for letter', (name) => {
  const container = draw(escapeMarkdown(name));
  // U+2060 is an invisible word joiner. It is taken out before comparing, as a reader does not see
  // it.
  expect(container.textContent.replaceAll('\u2060', '')).toBe(name);
  // A selector is matched against the whole document, so the container itself can be the first
  // `div`. An element inside the third would mean that the name was read as markup.
  expect(container.querySelector('div div div *')).toBeNull();
});

test("a description keeps the game's tags as marks, and one line break of several", () => {
  const description = '<mainText><stats>40 Armor</stats><br><br><passive>Ward</passive> a<br>b</mainText>';
  const { container } = render(<EntityTooltipCard name="Shield" description={description} />);
  expect(container.querySelector('[data-tag=mainText] [data-tag=passive]')?.textContent).toBe('Ward');
  // Of three breaks two remain: the pair after the stats becomes one, and the one between `a` and
  // `b` stays.
  expect(container.querySelectorAll('br')).toHaveLength(2);
});

test('a text that cannot be drawn gives way to a message, and the next text is tried again', () => {
  desktopPage();
  // React reports errors thrown while rendering to the console, which would clutter the test
  // output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const fail = () => {
    throw new Error('broken');
  };
  const { container, rerender } = render(<Markdown markdownText="{{a.b}}" substitutionFunction={fail} />);
  expect(container.textContent).toMatch(/^Error rendering markdown/);
  // `fine` has no token, so `fail` is not called this time, and the message must give way to the
  // text.
  rerender(<Markdown markdownText="fine" substitutionFunction={fail} />);
  expect(container.textContent).toBe('fine');
});

test('a sentence takes views and values in its placeholders', () => {
  // Zero is a value here and is shown, `absent` has none and shows its name, and `{{a.b}}` is no
  // placeholder because of its dot.
  const sentence = translateWithElements('{{ key }}+{{key}} {{count}} {{absent}} {{a.b}}', {
    key: <b>Q</b>,
    count: 0,
  });
  expect(render(<>{sentence}</>).container.innerHTML).toBe('<b>Q</b>+<b>Q</b> 0 absent {{a.b}}');
  // Here zero counts as no value, so the name appears. The leading empty string is what `split`
  // yields before a match at the start.
  expect(tWithElements('{{place}} place', { place: 0 })).toEqual(['', 'place', ' place']);
  expect(tWithElements('{{place}} place')).toBe('{{place}} place');
});
