interface Addresses {
  account: string;
  notifications: string;
  signInSite: string;
}

export const addresses = fetch('/addresses.json').then((answer) => answer.json() as Promise<Addresses>);

/** The web app talks to the backends itself, with the token that the desktop gave it. */
export async function askBackend<Data>(
  backend: 'account' | 'notifications',
  query: string,
  token?: string,
): Promise<Data> {
  const answer = await fetch((await addresses)[backend], {
    method: 'POST',
    headers: { 'content-type': 'application/json', ...(token ? { authorization: token } : {}) },
    body: JSON.stringify({ query }),
  });
  const { data, errors } = (await answer.json()) as { data: Data; errors?: Error[] };
  if (errors) throw new Error(errors[0]?.message);
  return data;
}
