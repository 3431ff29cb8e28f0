/**
 * Builds the client's bodiless 204 reply and its JSON error, whose body repeats the HTTP status.
 */
export const noContent = (): Response => new Response(null, { status: 204 });

export function clientError(httpStatus: number, message: string): Response {
  const body = { errorCode: 'RPC_ERROR', httpStatus, implementationDetails: {}, message };
  return Response.json(body, { status: httpStatus });
}
