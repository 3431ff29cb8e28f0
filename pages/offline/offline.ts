import { bridge, byId, connectCloseButton, onClick } from '../local-page/local-page';

/** By element id. The markup holds the same texts, for the moment before this script runs. */
const ENGLISH = {
  lang: 'en',
  texts: {
    highlight: 'No Internet',
    heading: 'Connection',
    explanation: 'Your computer is not connected to the internet. Please, check your internet settings.',
    'refresh-label': 'Refresh page',
  },
};

/** The player's own connection works then, and he need not look for a fault at home. */
const SERVER_DOWN = {
  highlight: 'Corvantile',
  heading: 'is not available',
  explanation: 'Our server has a problem. This page comes back by itself as soon as it can be loaded.',
};

const isServerDown = location.search === '?server-down';
const texts = { ...ENGLISH.texts, ...(isServerDown && SERVER_DOWN) };

document.documentElement.lang = ENGLISH.lang;
for (const [id, text] of Object.entries(texts)) byId(id).textContent = text;
if (isServerDown) {
  document.title = 'Corvantile Is Not Available';
  byId('wifi').remove();
}

connectCloseButton();
// The windows manager sees this page in the window, and loads the window's own in its place.
onClick('refresh', () => bridge?.restoreWindow());
