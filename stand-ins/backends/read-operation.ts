/*
 * Turns the body of a GraphQL request into its query and variables. For a multipart body it parses
 * the operation and the map first, and then puts each part that the map names at its paths within
 * the operation.
 */
import { jsonBody, type SiteRequest } from '../kit/site';

export interface Operation {
  query: string;
  variables?: Record<string, unknown>;
}

/** From a JSON body, or from a multipart one, whose files take the places in the variables that its map names. */
export async function readOperation(request: SiteRequest): Promise<Operation> {
  const contentType = request.headers['content-type'] ?? '';
  if (!contentType.startsWith('multipart/form-data')) return jsonBody<Operation>(request);

  // The parser finds the boundary between the parts in the content type, so the header goes along
  // unchanged.
  const body = new Response(new Uint8Array(request.body), { headers: { 'content-type': contentType } });
  const form = await body.formData();
  const operation = JSON.parse(form.get('operations') as string) as Operation;
  const pathsByPart = JSON.parse(form.get('map') as string) as Record<string, string[]>;
  for (const [part, paths] of Object.entries(pathsByPart)) {
    for (const path of paths) put(operation, path.split('.'), form.get(part));
  }
  return operation;
}

/**
 * Walks one key per call: `variables.files.0` leads through `variables` and `files` to index 0.
 * Each key must exist already, so the client has to send a placeholder there.
 */
function put(holder: object, [key = '', ...rest]: string[], value: unknown): void {
  if (!Object.hasOwn(holder, key)) throw new Error(`the variables have no place "${key}" for a file`);
  if (rest.length === 0) Reflect.set(holder, key, value);
  else put(Reflect.get(holder, key) as object, rest, value);
}
