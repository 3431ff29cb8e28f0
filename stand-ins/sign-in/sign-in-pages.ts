/*
 * Builds the HTML answers of the sign-in site. Each exported function hands a title and a body to
 * one shared frame, which adds the style and turns the whole into a Response; no state is kept
 * here.
 */
import { html } from '../kit/site';

const STYLE = `
  body { display: grid; place-content: center; height: 100vh; margin: 0; text-align: center;
    background: #12121f; color: #ecebf7; font: 16px/1.5 system-ui, sans-serif }
  p { color: #9c9ab8 }
  a { display: inline-block; margin: 4px; padding: 8px 20px; border-radius: 6px; background: #2a2850;
    color: inherit; text-decoration: none }
  #allow { background: #6a55e0 }`;

function page(title: string, body: string): Response {
  return html(`<!doctype html><title>${title}</title><style>${STYLE}</style><h1>${title}</h1>${body}`);
}

/**
 * answerConsent finds a link by the literal text id, then one space, then href, both in double
 * quotes, so that order and spacing must stay, as must the ids allow and decline.
 */
export const consentPage = (login: string, allowPath: string, declinePath: string) =>
  page(
    'Sign in to Corvantile',
    `<p>This is the stand-in for the sign-in site: no account and no password are needed.</p>
     <div><a id="allow" href="${allowPath}">Continue as ${login}</a> <a id="decline" href="${declinePath}">Decline</a></div>`,
  );

export const completePage = () => page('Back to Corvantile', '<p>You can close this tab.</p>');

export const signedOutPage = () => page('Signed out', '<p>You can close this tab.</p>');

export const accountPage = (isSignedIn: boolean) =>
  page(
    'Your account',
    `<p>${isSignedIn ? 'The app has signed you in here too.' : 'You are not signed in.'}</p>`,
  );
