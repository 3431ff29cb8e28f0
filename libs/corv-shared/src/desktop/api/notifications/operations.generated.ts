// Made from the .graphql files of this folder by `npm run graphql`. Edit those, not this one.

import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';

/** Internal type. DO NOT USE DIRECTLY. */
type Exact<T extends { [key: string]: unknown }> = { [K in keyof T]: T[K] };
/** Internal type. DO NOT USE DIRECTLY. */
export type Incremental<T> = T | { [P in keyof T]?: P extends ' $fragmentName' | '__typename' ? T[P] : never };
/**
 * No variables exist for this operation, so pass an empty object or nothing that has keys.
 */
export type StartListeningMutationVariables = Exact<{ [key: string]: never; }>;


/**
 * `init` can be null on its own, even when `notifications` is there. A failure may be reported in
 * `error` and `errorMessage`, inside the data.
 */
export type StartListeningMutation = { notifications: { id: string, init: { notificationsDetails: string | null, signalsDetails: string | null, error: string | null, errorMessage: string | null } | null } | null };

export type MarkSeenMutationVariables = Exact<{
  /**
   * One id or a list of them, as text or number; a lone id is treated by GraphQL as a list of one.
   */
  ids: Array<string | number> | string | number;
}>;


/**
 * `markSeen` returns the new `unreadCount` with its answer, but it can be null, so do not read a
 * missing count as 0.
 */
export type MarkSeenMutation = { notifications: { id: string, markSeen: { error: string | null, errorMessage: string | null, unreadCount: number | null } | null } | null };

export type NotificationsQueryVariables = Exact<{ [key: string]: never; }>;


/**
 * The payload is a union told apart by `__typename`: `title`, `rewardXp` and `missionId` exist
 * only for 'MissionCompletedPayload'. A `seenAt` of null is possible, as is a null payload.
 */
export type NotificationsQuery = { notifications: { id: string, notifications: { items: Array<{ id: string, createdAt: string, seenAt: string | null, type: string, payload:
          | { __typename: 'NotificationPayload', type: string }
          | { __typename: 'MissionCompletedPayload', title: string, rewardXp: number, missionId: string }
         | null }> | null } | null } | null };

export type SignalsQueryVariables = Exact<{
  /**
   * May be left out or null, since the query declares `$since` without an exclamation mark.
   */
  since?: string | null | undefined;
}>;


/**
 * Narrow by `__typename` first: `bpId` is in both battle pass payloads, but `xp` is in one only.
 * `affixes.matched` holds the list in the build tracker, whereas `affixes` is itself the list in
 * the upgrade check.
 */
export type SignalsQuery = { notifications: { id: string, signals: { items: Array<{ id: string, createdAt: string, payload:
          | { __typename: 'BattlePassXpEarnedPayload', bpId: string, xp: number }
          | { __typename: 'BattlePassNewRewardAvailablePayload', bpId: string }
          | { __typename: 'Diablo4BuildTrackerPayload', build: { name: string | null, class: string | null, slot: { name: string | null, id: string | null } | null, uniqueItem: { name: string | null, slug: string | null } | null, aspect: { name: string | null, slug: string | null } | null, affixes: { total: number | null, recognized: number | null, matched: Array<{ slug: string | null, type: string | null }> | null } | null } | null }
          | { __typename: 'Diablo4UpgradeCheckPayload', eventUuid: string, result: string | null, slot: { name: string | null, id: string | null } | null, item: { name: string | null, slug: string | null, rarity: string | null } | null, affixes: Array<{ slug: string | null, type: string | null, text: string | null, greater: boolean | null }> | null }
         | null }> | null } | null } | null };

/**
 * The operations here select the same fields under the same names as those in
 * `../notifications.generated.ts`, but the texts differ in whitespace. Anything that compares or
 * keys documents by their text therefore sees two different ones.
 */
export const StartListeningMutation: GqlDocument<StartListeningMutation, StartListeningMutationVariables> = "mutation StartListeningMutation{notifications{id init{notificationsDetails signalsDetails error errorMessage}}}";

export const MarkSeenMutation: GqlDocument<MarkSeenMutation, MarkSeenMutationVariables> = "mutation MarkSeenMutation($ids:[ID!]!){notifications{id markSeen(ids:$ids){error errorMessage unreadCount}}}";

/**
 * Asks for 50 items at most, a number fixed in the text.
 */
export const NotificationsQuery: GqlDocument<NotificationsQuery, NotificationsQueryVariables> = "query NotificationsQuery{notifications{id notifications(limit:50){items{id createdAt seenAt type payload{__typename ...on NotificationPayload{type}...on MissionCompletedPayload{title rewardXp missionId}}}}}}";

/**
 * `__typename` has to stay in the selection, because the result type relies on it to tell the four
 * payloads apart.
 */
export const SignalsQuery: GqlDocument<SignalsQuery, SignalsQueryVariables> = "query SignalsQuery($since:DateTime){notifications{id signals(since:$since){items{id createdAt payload{__typename ...on BattlePassXpEarnedPayload{bpId xp}...on BattlePassNewRewardAvailablePayload{bpId}...on Diablo4BuildTrackerPayload{build{name class slot{name id}uniqueItem{name slug}aspect{name slug}affixes{total recognized matched{slug type}}}}...on Diablo4UpgradeCheckPayload{eventUuid result slot{name id}item{name slug rarity}affixes{slug type text greater}}}}}}}";
