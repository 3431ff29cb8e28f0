/*
 * Compares whole image addresses with the expected text, one row of arguments and result at a
 * time.
 */
import { cases } from '@corvantile/corv-shared/cases.fixture';
import { DEPLOYMENT } from '@corvantile/corv-shared/common/consts/deployment';
import {
  championAbilityImage,
  championImage,
  championPosterW400Image,
  lolIcon,
  rolenameIconModern,
  summonerRankImageFlat,
} from './game-images';

/**
 * Read once at load, while `cdnUrl` reads it at each call, so the setting must not change during
 * the run.
 */
const CDN = DEPLOYMENT.CDN_URL;

cases(championImage, [['MonkeyKing', 'v9'], `${CDN}/assets/lol/images/dd/champions/icons/monkeyking.png?v9`]);
cases(championAbilityImage, [
  ['AhriQ', 'v9'],
  `${CDN}/assets/lol/images/dd/champions/abilities/AhriQ.png?v9`,
]);
// The width 0 counts as none and becomes 400.
cases(championPosterW400Image, [
  ['Ahri', 'https://host', 0],
  'https://host/cdn-cgi/image/fit=cover,width=400/assets/lol/images/dd/champions/backgrounds/ahri.jpg',
]);
cases(lolIcon, [['ward'], `${CDN}/assets/lol/images/ui/icons/ward.svg`]);
// UNKNOWN has no icon code, so the first row shows `any` along with the default size and variant.
cases(
  rolenameIconModern,
  [['UNKNOWN'], `${CDN}/assets/common/icons/lol-roles/24-any-bright.svg`],
  [['ADC', '16', 'dark'], `${CDN}/assets/common/icons/lol-roles/16-bot-dark.svg`],
);
cases(summonerRankImageFlat, [['MASTER_PLUS'], `${CDN}/assets/common/icons/rank/master-rank.svg`]);
