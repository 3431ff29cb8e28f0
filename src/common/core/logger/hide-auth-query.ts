const AUTH_LINK = /(corvantile-ow:\/\/auth)(?![\w.-]).*/is;

/** A link or a command-line argument as a log may show it: an `auth` link's query holds the sign-in code. */
export function hideAuthQuery(argument: string): string {
  return argument.replace(AUTH_LINK, '$1');
}
