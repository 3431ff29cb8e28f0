/*
 * Holds the account record in memory and connects it to its neighbours: the bus hears of each
 * change, the overlay platform gets hashes of the e-mail address, and the settings keep the A/B
 * group. The calls to the backend ask for a connection each time and leave the held record as it
 * is; only `setData` replaces it. The group is settled in the constructor, from the settings or by
 * a draw.
 */
import { randomInt } from 'node:crypto';
import { AbTestKey } from '@corvantile/corv-shared/common/types/analytics.types';
import type { AccountData } from '@corvantile/corv-shared/common/types/desktop/account.types';
import { CommonSettingsKey } from '@corvantile/corv-shared/common/types/desktop/settings.types';
import {
  AccountSrepTokenQuery,
  UpdateAccountInfoMutation,
  type UpdateAccountInfoMutationVariables,
} from '@corvantile/corv-shared/desktop/api/account/operations.generated';
import { CommonEventBusKeys } from '@corvantile/corv-shared/desktop/events/common-events';
import type { BaseEventBus } from '@corvantile/framework/event-bus';
import type { OverlayPlatform } from '@corvantile/platform/overlay/overlay-platform.types';
import { getLogger } from '../../core/logger/logger';
import { LoggingCategory } from '../../core/logger/logging-category';
import type { AppSettingsService } from '../app-settings-service/app-settings-service.types';
import { type GqlApiService, GqlConnectionType } from '../gql-api-service/gql-api-service.types';
import type { AccountService } from './account-service.types';

const logger = getLogger(LoggingCategory.AccountServiceImpl);

type Settings = Pick<AppSettingsService, 'get' | 'assume'>;
type EmailHashing = Pick<OverlayPlatform, 'generateUserEmailHashes' | 'setUserEmailHashes'>;

export class AccountServiceImpl implements AccountService {
  readonly #bus: BaseEventBus;
  readonly #gql: GqlApiService;
  readonly #platform: EmailHashing;
  readonly #settings: Settings;
  readonly #abTestKey: AbTestKey;
  #data: AccountData | null | undefined;

  constructor(bus: BaseEventBus, gql: GqlApiService, settings: Settings, platform: EmailHashing) {
    this.#bus = bus;
    this.#gql = gql;
    this.#platform = platform;
    this.#settings = settings;
    this.#abTestKey = settings.get(CommonSettingsKey.AB_TEST_GROUP) || drawAbTestKey(settings);
  }

  setData(data: AccountData | null): void {
    // Kept before the event goes out, so a listener that calls `getData` already sees the new
    // record.
    this.#data = data;
    // Null, or a record without an e-mail address, skips this and leaves the earlier hashes on the
    // platform.
    if (data?.email) this.#platform.setUserEmailHashes(this.#platform.generateUserEmailHashes(data.email));
    this.#bus.dispatchEvent(CommonEventBusKeys.ACCOUNT_DATA_CHANGED, data);
  }

  getData(): AccountData | null | undefined {
    return this.#data;
  }

  findSettingsValue(key: string): string | null {
    // The first of several equal keys wins. No record, no settings, no such key and a null value
    // all give null.
    return this.#data?.settings?.find((setting) => setting.key === key)?.value ?? null;
  }

  /**
   * The stored group goes before the one held here: if A was drawn and the settings file, read
   * late, holds B, the answer is B from then on.
   */
  getAbTestKey(): AbTestKey {
    // The settings may not have been readable at the start.
    return this.#settings.get(CommonSettingsKey.AB_TEST_GROUP) || this.#abTestKey;
  }

  async updateAccountInfo(
    variables: UpdateAccountInfoMutationVariables,
  ): Promise<UpdateAccountInfoMutation | null> {
    const connection = await this.#gql.getConnection(GqlConnectionType.ACCOUNT_GQL_CONNECTION);
    // A null answer still leads to the event below; a rejected request leaves the method before
    // it.
    const result = await connection.request({ query: UpdateAccountInfoMutation, variables });
    this.#bus.dispatchEvent(CommonEventBusKeys.ACCOUNT_UPDATED_ON_DESKTOP);
    // The player hands his logs to support: they name neither him nor what he has chosen.
    const keys = result?.updateAccountInfo?.settings?.map(({ key }) => key);
    logger.debug('updateAccountInfo result: ', keys ?? null);
    return result;
  }

  async getRawAccountInfo(): Promise<AccountSrepTokenQuery | null> {
    const connection = await this.#gql.getConnection(GqlConnectionType.ACCOUNT_GQL_CONNECTION);
    return connection.request({ query: AccountSrepTokenQuery });
  }
}

/**
 * `randomInt(2)` gives 0 or 1, so both groups are equally likely. The draw is assumed and not set,
 * because a group in a settings file that is read later must win over it.
 */
function drawAbTestKey(settings: Settings): AbTestKey {
  const key = randomInt(2) === 0 ? AbTestKey.A : AbTestKey.B;
  settings.assume(CommonSettingsKey.AB_TEST_GROUP, key);
  return key;
}
