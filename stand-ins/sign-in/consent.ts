/** Plays the person on the consent page. Gives the address to which the server then sends the browser. */
export async function answerConsent(
  authorisationUrl: string,
  choice: 'allow' | 'decline' = 'allow',
): Promise<URL> {
  const page = await (await fetch(authorisationUrl)).text();
  const link = new RegExp(`id="${choice}" href="([^"]+)"`).exec(page)?.[1];
  if (!link) throw new Error(`no consent page: ${page}`);
  const { headers } = await fetch(new URL(link, authorisationUrl), { redirect: 'manual' });
  return new URL(headers.get('location') ?? '');
}
