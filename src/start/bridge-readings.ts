import {
  type FunctionReference,
  IPC_ID,
  isFunctionReference,
} from '@corvantile/framework/bridge/bridge-value';
import { LocalFunctions } from '@corvantile/framework/bridge/local-functions';

/** What a page could get out of a game bridge. */
export interface BridgeReading {
  /** `<game>-<window type>`. */
  name: string;
  /** Those of a service that it holds as `service.member`. */
  members: string[];
  /** By member, as text. */
  answers: Record<string, string>;
}

/** The other members are not called: they would sign the user out, open dialogs or start the game. */
const ONLY_READS = /(^|\.)(get|is|has|compute)[^.]*$|Config$/;

/** For stories: takes a bridge apart as the window bridge does, and calls its readers without arguments. */
export async function readBridge(name: string, bridge: object): Promise<BridgeReading> {
  const functions = new LocalFunctions();
  const members = new Map(referencesIn(functions.cloneMembers(bridge)));
  const answerOf = async (reference: FunctionReference) => {
    try {
      const result = functions.replaceFunctions(await functions.get(reference[IPC_ID])!.run());
      return textOf(result);
    } catch (error) {
      return String(error);
    }
  };
  const answers = [...members]
    .filter(([member]) => ONLY_READS.test(member))
    .map(async ([member, reference]) => [member, await answerOf(reference)] as const);
  return {
    name,
    members: [...members.keys()].sort(),
    answers: Object.fromEntries(await Promise.all(answers)),
  };
}

/** Each object once: written out at every use, a set of TFT's compositions would fill the memory. */
function textOf(answer: unknown): string {
  const seen = new Set<object>();
  const once = (_name: string, value: unknown) => {
    if (typeof value !== 'object' || !value) return value;
    if (seen.has(value)) return undefined;
    seen.add(value);
    return value instanceof Map || value instanceof Set ? [...value] : value;
  };
  return JSON.stringify(answer, once) ?? 'undefined';
}

function referencesIn(record: object, prefix = ''): [string, FunctionReference][] {
  return Object.entries(record).flatMap(([name, member]: [string, object]): [string, FunctionReference][] =>
    isFunctionReference(member) ? [[prefix + name, member]] : referencesIn(member, `${name}.`),
  );
}
