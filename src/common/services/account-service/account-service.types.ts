import type { AbTestKey } from '@corvantile/corv-shared/common/types/analytics.types';
import type { AccountData } from '@corvantile/corv-shared/common/types/desktop/account.types';
import type {
  AccountSrepTokenQuery,
  UpdateAccountInfoMutation,
  UpdateAccountInfoMutationVariables,
} from '@corvantile/corv-shared/desktop/api/account/operations.generated';

/** Keeps the account record, which the web app loads and hands over. */
export interface AccountService {
  /** Null forgets the record. Announces `ACCOUNT_DATA_CHANGED`. */
  setData(data: AccountData | null): void;
  /** Absent before the first `setData`. */
  getData(): AccountData | null | undefined;
  findSettingsValue(key: string): string | null;
  /** Drawn once per installation. */
  getAbTestKey(): AbTestKey;
  /** Announces `ACCOUNT_UPDATED_ON_DESKTOP` whatever the answer. */
  updateAccountInfo(variables: UpdateAccountInfoMutationVariables): Promise<UpdateAccountInfoMutation | null>;
  /** Fetches the redirect token, a credential that signs the system browser in. */
  getRawAccountInfo(): Promise<AccountSrepTokenQuery | null>;
}
