const PUNCTUATION = /[!-/:-@[-`{-~]/g;

/** A name as it must stand in a markdown text to be shown letter for letter: never as markup, link or token. */
export function escapeMarkdown(text: string): string {
  // Tokens are looked for after the entities are read, so an invisible joiner keeps two braces apart.
  return text.replace(/\{(?=\{)/g, '{\u2060').replace(PUNCTUATION, (mark) => `&#${mark.charCodeAt(0)};`);
}
