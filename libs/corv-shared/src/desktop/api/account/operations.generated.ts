// Made from the .graphql files of this folder by `npm run graphql`. Edit those, not this one.

import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';

/** Internal type. DO NOT USE DIRECTLY. */
type Exact<T extends { [key: string]: unknown }> = { [K in keyof T]: T[K] };
/** Internal type. DO NOT USE DIRECTLY. */
export type Incremental<T> = T | { [P in keyof T]?: P extends ' $fragmentName' | '__typename' ? T[P] : never };
export type MetaDataSettingsKVInput = {
  key: string;
  value?: string | null | undefined;
};

/**
 * Accepts no key at all, so the only fitting value is an empty object.
 */
export type AccountSrepTokenQueryVariables = Exact<{ [key: string]: never; }>;


export type AccountSrepTokenQuery = { redirectToken: { srep: string } | null };

/**
 * Every variable may be left out. `settings` takes a single entry as well as a list, because
 * GraphQL turns a lone input value into a list of one.
 */
export type UpdateAccountInfoMutationVariables = Exact<{
  email?: string | null | undefined;
  login?: string | null | undefined;
  settings?: Array<MetaDataSettingsKVInput> | MetaDataSettingsKVInput | null | undefined;
}>;


export type UpdateAccountInfoMutation = { updateAccountInfo: { login: string | null, email: string | null, settings: Array<MetaDataSettingsFragment> | null } | null };

export type MetaDataSettingsFragment = { key: string, value: string | null, createdAt: string | null, updatedAt: string | null };

export const MetaDataSettingsFragment = "fragment MetaDataSettingsFragment on MetaDataSettingsKV{key value createdAt updatedAt}";

/**
 * `srep` is an alias: the schema's field is `token`, but the answer carries it under `srep`, as
 * the result type says.
 */
export const AccountSrepTokenQuery: GqlDocument<AccountSrepTokenQuery, AccountSrepTokenQueryVariables> = "query AccountSrepTokenQuery{redirectToken{srep:token}}";

/**
 * The fragment's text has to be appended, since a server rejects an operation that spreads a
 * fragment it does not define. No space is needed between the closing brace and the word
 * `fragment`.
 */
export const UpdateAccountInfoMutation: GqlDocument<UpdateAccountInfoMutation, UpdateAccountInfoMutationVariables> = "mutation UpdateAccountInfoMutation($email:String$login:String$settings:[MetaDataSettingsKVInput!]){updateAccountInfo(email:$email login:$login settings:$settings){login email settings{...MetaDataSettingsFragment}}}" + MetaDataSettingsFragment;
