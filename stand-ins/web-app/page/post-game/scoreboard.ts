/*
 * Turns a finished match into one block for each team, with a row for each of its members. Teams
 * and participants arrive as separate lists that may be null or hold nulls, so both are filtered
 * before they are joined by team id.
 */
import { isDef } from '@corvantile/corv-shared/common/types/lang';
import type { PostGameMatchFragment } from '@corvantile/game-lol/api/dynamic/operations.generated';
import { gameItemIcon, rolenameIcon } from '@corvantile/game-lol/format/game-images';
import type { LcStaticDataRecord } from '@corvantile/game-lol/live-companion/static-data';
import { block, box, face, IMAGE_VERSION, inWords, picture } from '../live-companion/pieces';

type Participant = NonNullable<NonNullable<PostGameMatchFragment['participants']>[number]>;
export type Champions = LcStaticDataRecord['championsById'];

export function scoreboard({ teams, participants, subject }: PostGameMatchFragment, champions: Champions) {
  return (teams ?? []).filter(isDef).map(({ teamId, result }) => {
    const members = (participants ?? []).filter(isDef).filter(({ team }) => team === teamId);
    // The player's own row is found by game name, and gets an extra class.
    const rows = members.map((member) => row(member, champions, member.gameName === subject?.gameName));
    return block(`pg-${teamId?.toLowerCase()}`, `${inWords(teamId)} team · ${inWords(result)}`, rows);
  });
}

/**
 * Champions may still be null, or lack this id. The face then gets undefined for a slug, and the
 * rest of the row is drawn as usual.
 */
function row(
  { championId, gameName, role, kda, cs, gold, finalBuild }: Participant,
  champions: Champions,
  isOwn: boolean,
) {
  const items = (finalBuild ?? []).filter(isDef);
  return box(
    isOwn ? 'member own' : 'member',
    face(champions?.[championId ?? 0]?.slug),
    box(
      'who',
      box('name', role && role !== 'UNKNOWN' && picture('icon', rolenameIcon(role), role), gameName),
      box('note', `${cs} CS · ${gold?.toLocaleString('en')} gold`),
    ),
    box('kda', `${kda?.k} / ${kda?.d} / ${kda?.a}`),
    box('row items', ...items.map((id) => picture('item', gameItemIcon(id, IMAGE_VERSION), `item ${id}`))),
  );
}
