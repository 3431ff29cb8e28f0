/*
 * Builds the table of GraphQL addresses, keyed by constant name. Three lists name the sections;
 * `pair` turns each entry into a server and a page constant, and `row` reads one constant with its
 * default address on the given host. Sections whose path follows the common pattern need only a
 * name, the others bring their path along.
 */
import { requiredText, text } from './config-forms';

/**
 * `THE_BAZAAR` gives `/api/the-bazaar/v1/graphql/query`.
 */
const pathOf = (section: string) => `/api/${section.toLowerCase().replaceAll('_', '-')}/v1/graphql/query`;

/**
 * Read with `text`, so the must-have rule does not demand their keys.
 */
const OPTIONAL_SECTIONS = ['EXAMPLE_GAME', 'DEADLOCK'];

const REGULAR_SECTIONS = `
  POE_2 THE_BAZAAR MHW MARVEL_RIVALS ELDEN_RING_NIGHTREIGN ZZZ NEWS BORDERLANDS_4 HADES_2 POE RIFTBOUND XKO
  ENDFIELD OVERWATCH MARATHON NTE GI WOWFOR HSR WUWA`
  .trim()
  .split(/\s+/);

/**
 * The suffix ends the constant's name and keeps two entries of one section apart: `LOL` with
 * `_STATIC` gives `LOL_GQL_SSR_URL_STATIC` and `LOL_GQL_HTTP_URL_STATIC`.
 */
const OTHER_ENDPOINTS: [section: string, path: string, suffix?: string][] = [
  ['ACCOUNT_V1', '/api/account/gql/v1/query'],
  ['ACCOUNTS_API_V2', '/api/accounts/v2/graphql/query'],
  ['MGP_API', pathOf('mgp')],
  ['ACCOUNT_V2', pathOf('treasury')],
  ['DESTINY_2', '/api/dst/v3/graphql/query'],
  ['DESTINY_2_NGF', pathOf('destiny-2')],
  ['DIABLO_4', '/api/diablo4/v4/graphql/query'],
  ['LOL', '/api/league/gql/static/v1', '_STATIC'],
  ['LOL', '/api/lol/graphql/v1/query', '_DYNAMIC'],
  ['LOL_NGF', pathOf('lol')],
  ['TFT_NGF', pathOf('tft')],
  ['VALORANT_NGF', pathOf('valorant')],
  ['TFT', '/api/tft/gql/static/v1', '_STATIC'],
  ['TFT', pathOf('tft'), '_V2'],
  ['VALORANT', '/api/valorant/gql/static/v1', '_STATIC'],
  ['VALORANT', pathOf('valorant'), '_DYNAMIC'],
  ['BATTLE_PASS', pathOf('battlepass')],
  ['STS_2', pathOf('sts2')],
];

/** Most endpoints have two constants with one default: for rendering on the server, and for a page's own requests. */
export function readGraphqlEndpoints(webHost: string): Record<`${string}GQL_${string}`, string> {
  const pair = (form: typeof text, section: string, path = pathOf(section), suffix = '') =>
    ['SSR', 'HTTP'].map((use) => row(form, `${section}_GQL_${use}_URL${suffix}`, webHost + path));
  const row = (form: typeof text, name: string, address: string) =>
    [name, form(name, `https://${address}`)] as const;
  return Object.fromEntries([
    ...OPTIONAL_SECTIONS.flatMap((section) => pair(text, section)),
    ...REGULAR_SECTIONS.flatMap((section) => pair(requiredText, section)),
    row(requiredText, 'GQL_HTTP_URL_SHARE_IMAGES', `api.${webHost}/shareimages/query`),
    ...OTHER_ENDPOINTS.flatMap((endpoint) => pair(requiredText, ...endpoint)),
    row(requiredText, 'LOL_GQL_HTTP_URL_HIGHLIGHTS', `${webHost}/api-highlights/graphql/v1/query`),
  ]);
}
