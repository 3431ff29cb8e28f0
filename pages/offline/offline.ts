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

document.documentElement.lang = ENGLISH.lang;
for (const [id, text] of Object.entries(ENGLISH.texts)) byId(id).textContent = text;

connectCloseButton();
// The windows manager sees this page in the window, and loads the window's own in its place.
onClick('refresh', () => bridge?.restoreWindow());
