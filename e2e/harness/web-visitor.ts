/** A person at his browser, which keeps cookies, follows redirects and sends forms. No script runs in it. */
export class WebVisitor {
  readonly #cookies = new Map<string, string>();

  constructor(private readonly name: string) {}

  /** He writes his name into every field and agrees to all. Ends at another site, or at a page without a form. */
  async visit(address: string): Promise<URL> {
    let place = new URL(address);
    let form: URLSearchParams | undefined;
    for (;;) {
      const answer = await this.#ask(place, form);
      const page = await answer.text();
      const next = answer.headers.get('location') ?? / action="([^"]+)"/.exec(page)?.[1];
      if (!next) return place;
      const { origin } = place;
      place = new URL(next, place);
      if (place.origin !== origin) return place;
      form = answer.headers.has('location') ? undefined : this.#fillIn(page);
    }
  }

  async #ask(url: URL, form: URLSearchParams | undefined): Promise<Response> {
    const cookie = [...this.#cookies].map((pair) => pair.join('=')).join('; ');
    const method = form ? 'POST' : 'GET';
    const answer = await fetch(url, { method, body: form, headers: { cookie }, redirect: 'manual' });
    for (const line of answer.headers.getSetCookie()) {
      const [, name = '', value = ''] = /^([^=]+)=([^;]*)/.exec(line) ?? [];
      this.#cookies.set(name, value);
    }
    return answer;
  }

  #fillIn(page: string): URLSearchParams {
    const form = new URLSearchParams();
    for (const [field] of page.matchAll(/<(input|button)[^>]*>/g)) {
      const [name, value] = ['name', 'value'].map((key) => new RegExp(` ${key}="([^"]*)"`).exec(field)?.[1]);
      if (name) form.set(name, value ?? this.name);
    }
    return form;
  }
}
