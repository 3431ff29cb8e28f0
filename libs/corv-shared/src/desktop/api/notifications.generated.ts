// Made from notifications.graphql by `npm run graphql`. Edit that file, not this one.

import type { GqlDocument } from '@corvantile/corv-shared/desktop/api/gql-document';

/** Internal type. DO NOT USE DIRECTLY. */
type Exact<T extends { [key: string]: unknown }> = { [K in keyof T]: T[K] };
/** Internal type. DO NOT USE DIRECTLY. */
export type Incremental<T> = T | { [P in keyof T]?: P extends ' $fragmentName' | '__typename' ? T[P] : never };
/**
 * The operation takes no variables: only an empty object fits.
 */
export type StartListeningMutationVariables = Exact<{ [key: string]: never; }>;


/**
 * Null is possible at each level, so check `notifications` and then `init` before reading the
 * details. `error` and `errorMessage` arrive as ordinary data, so a request that went through can
 * still carry an error.
 */
export type StartListeningMutation = { notifications: { id: string, init: { notificationsDetails: string | null, signalsDetails: string | null, error: string | null, errorMessage: string | null } | null } | null };

export type MarkSeenMutationVariables = Exact<{
  /**
   * Required, unlike `since` below. A single id is allowed because GraphQL turns a lone value into
   * a list of one: 5 is read as [5].
   */
  ids: Array<string | number> | string | number;
}>;


/**
 * An `unreadCount` of null means that no count came back, which is not the same as 0.
 */
export type MarkSeenMutation = { notifications: { id: string, markSeen: { error: string | null, errorMessage: string | null, unreadCount: number | null } | null } | null };

export type NotificationsQueryVariables = Exact<{ [key: string]: never; }>;


/**
 * `__typename` tells the payloads apart, so test it before reading fields such as `rewardXp`. The
 * item's own `type` is there for every item, even when the payload is null.
 */
export type NotificationsQuery = { notifications: { id: string, notifications: { items: Array<{ id: string, createdAt: string, seenAt: string | null, type: string, payload:
          | { __typename: 'NotificationPayload', type: string }
          | { __typename: 'MissionCompletedPayload', title: string, rewardXp: number, missionId: string }
         | null }> | null } | null } | null };

/**
 * `since` is a DateTime in the schema but plain text here, so the compiler does not check its
 * format.
 */
export type SignalsQueryVariables = Exact<{
  since?: string | null | undefined;
}>;


/**
 * Signals have neither `type` nor `seenAt`; their kind is known from the payload's `__typename`
 * alone, and not at all when the payload is null. `affixes` has two shapes: in the build tracker
 * it is an object with counts and a `matched` list, in the upgrade check it is the list itself.
 */
export type SignalsQuery = { notifications: { id: string, signals: { items: Array<{ id: string, createdAt: string, payload:
          | { __typename: 'BattlePassXpEarnedPayload', bpId: string, xp: number }
          | { __typename: 'BattlePassNewRewardAvailablePayload', bpId: string }
          | { __typename: 'Diablo4BuildTrackerPayload', build: { name: string | null, class: string | null, slot: { name: string | null, id: string | null } | null, uniqueItem: { name: string | null, slug: string | null } | null, aspect: { name: string | null, slug: string | null } | null, affixes: { total: number | null, recognized: number | null, matched: Array<{ slug: string | null, type: string | null }> | null } | null } | null }
          | { __typename: 'Diablo4UpgradeCheckPayload', eventUuid: string, result: string | null, slot: { name: string | null, id: string | null } | null, item: { name: string | null, slug: string | null, rarity: string | null } | null, affixes: Array<{ slug: string | null, type: string | null, text: string | null, greater: boolean | null }> | null }
         | null }> | null } | null } | null };

/**
 * The constant and the result type share one name, which works because TypeScript keeps types and
 * values apart. One import brings in both.
 */
export const StartListeningMutation: GqlDocument<StartListeningMutation, StartListeningMutationVariables> = "mutation StartListeningMutation {\n  notifications {\n    id\n    init {\n      notificationsDetails\n      signalsDetails\n      error\n      errorMessage\n    }\n  }\n}";

/**
 * In `[ID!]!` neither the list nor an id in it may be null.
 */
export const MarkSeenMutation: GqlDocument<MarkSeenMutation, MarkSeenMutationVariables> = "mutation MarkSeenMutation($ids: [ID!]!) {\n  notifications {\n    id\n    markSeen(ids: $ids) {\n      error\n      errorMessage\n      unreadCount\n    }\n  }\n}";

/**
 * The limit of 50 is part of the text and there is no variable for it, so a caller cannot ask for
 * more or for a next page.
 */
export const NotificationsQuery: GqlDocument<NotificationsQuery, NotificationsQueryVariables> = "query NotificationsQuery {\n  notifications {\n    id\n    notifications(limit: 50) {\n      items {\n        id\n        createdAt\n        seenAt\n        type\n        payload {\n          __typename\n          ... on NotificationPayload {\n            type\n          }\n          ... on MissionCompletedPayload {\n            title\n            rewardXp\n            missionId\n          }\n        }\n      }\n    }\n  }\n}";

/**
 * A payload of a kind without a branch here would come back with its `__typename` only. Fields
 * added to a branch also have to appear in the result type, which is why both are generated
 * together.
 */
export const SignalsQuery: GqlDocument<SignalsQuery, SignalsQueryVariables> = "query SignalsQuery($since: DateTime) {\n  notifications {\n    id\n    signals(since: $since) {\n      items {\n        id\n        createdAt\n        payload {\n          __typename\n          ... on BattlePassXpEarnedPayload {\n            bpId\n            xp\n          }\n          ... on BattlePassNewRewardAvailablePayload {\n            bpId\n          }\n          ... on Diablo4BuildTrackerPayload {\n            build {\n              name\n              class\n              slot {\n                name\n                id\n              }\n              uniqueItem {\n                name\n                slug\n              }\n              aspect {\n                name\n                slug\n              }\n              affixes {\n                total\n                recognized\n                matched {\n                  slug\n                  type\n                }\n              }\n            }\n          }\n          ... on Diablo4UpgradeCheckPayload {\n            eventUuid\n            result\n            slot {\n              name\n              id\n            }\n            item {\n              name\n              slug\n              rarity\n            }\n            affixes {\n              slug\n              type\n              text\n              greater\n            }\n          }\n        }\n      }\n    }\n  }\n}";
