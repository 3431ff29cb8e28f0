import type { LolApiPerksPageData as Page } from '@corvantile/game-lol/client/payloads';
import { RUNE_PAGES, type RunePage } from '../data-set/runes';
import { clientError, noContent } from './answers';
import type { Resources } from './resources';

const OWNED_PAGES = 2;
const RUNES_OF_A_PAGE = 9;

const runesOf = ({ style, subStyle, IDs }: RunePage) => ({
  primaryStyleId: style,
  subStyleId: subStyle,
  selectedPerkIds: IDs,
});
/** The client's own advice. */
const RECOMMENDED = { ...runesOf(RUNE_PAGES.attacks), name: 'Recommended', isTemporary: true };

/**
 * The account's rune pages. It starts with a fixed preset and one page of the player's, and has room for one more.
 * Whoever writes a page also chooses it. Temporary ones need no room.
 */
export class RunePages {
  /** The pages that the client will not store, as when a patch has removed one of their runes. */
  refuses: (sent: Partial<Page>) => boolean = () => false;
  readonly #resources: Resources;
  #pages: Page[] = [];
  #currentId = 0;
  #nextId = 1_700_000_001;

  constructor(resources: Resources) {
    this.#resources = resources;
    this.#add({ ...runesOf(RUNE_PAGES.attacks), name: 'Preset', isEditable: false });
    this.#add({ ...runesOf(RUNE_PAGES.control), name: 'My page' });
  }

  get all(): Page[] {
    return this.#pages.map((page) => {
      const current = page.id === this.#currentId;
      return { ...page, current, isActive: current, isDeletable: isDeletable(page) };
    });
  }

  /** None after its deletion. */
  get current(): Page | undefined {
    return this.all.find((page) => page.current);
  }

  create(sent: Partial<Page>): Response {
    if (this.refuses(sent)) return clientError(400, 'Invalid page');
    if (!sent.isTemporary && !this.#hasRoom) return clientError(400, 'Max pages reached');
    const { id } = this.#add({ ...sent, isEditable: true });
    return Response.json(this.all.find((page) => page.id === id));
  }

  /** A lasting page stays one, and a temporary one too. */
  replace(id: number, sent: Partial<Page>): Response {
    const page = this.#pages.find((page) => page.id === id);
    if (!page) return clientError(404, 'Page not found');
    if (!page.isEditable || this.refuses(sent)) return clientError(400, 'Invalid page');
    this.#write(page, sent);
    return new Response(null, { status: 201 });
  }

  select(id: number): Response {
    if (!this.#pages.some((page) => page.id === id)) return clientError(404, 'Page not found');
    this.#currentId = id;
    this.#publish();
    return noContent();
  }

  delete(id: number): Response {
    const page = this.#pages.find((page) => page.id === id);
    if (!page) return clientError(404, 'Page not found');
    if (!isDeletable(page)) return clientError(403, 'Page is not deletable');
    this.#pages = this.#pages.filter((other) => other !== page);
    if (this.#currentId === id) this.#currentId = 0;
    this.#publish();
    return noContent();
  }

  /** Seconds before a match the client writes its own runes into a temporary page, and where no page is chosen. */
  recommendFor(championId: number): void {
    const current = this.#pages.find(({ id }) => id === this.#currentId);
    const recommended = { ...RECOMMENDED, recommendationChampionId: championId };
    if (!current) this.#add(recommended);
    else if (current.isTemporary) this.#write(current, recommended);
  }

  /** Each champion that is chosen for Swiftplay has a page of his own. */
  tieTo(championId: number): void {
    if (this.tiedTo(championId)) return;
    const before = this.#currentId;
    this.#add({ ...RECOMMENDED, quickPlayChampionIds: [championId] });
    this.select(before);
  }

  /** The newest one. */
  tiedTo(championId: number): Page | undefined {
    return this.all.findLast(({ quickPlayChampionIds }) => quickPlayChampionIds?.includes(championId));
  }

  get #customPageCount(): number {
    return this.#pages.filter((page) => page.isEditable && !page.isTemporary).length;
  }

  get #hasRoom(): boolean {
    return this.#customPageCount < OWNED_PAGES;
  }

  #add(sent: Partial<Page>): Page {
    const page: Page = {
      autoModifiedSelections: [],
      current: false,
      isActive: false,
      isDeletable: false,
      isEditable: true,
      isTemporary: false,
      isValid: false,
      lastModified: 0,
      name: '',
      primaryStyleId: -1,
      quickPlayChampionIds: [],
      recommendationChampionId: 0,
      selectedPerkIds: [],
      subStyleId: -1,
      ...sent,
      id: this.#nextId++,
      order: this.#pages.length,
    };
    this.#pages.push(page);
    this.#write(page, {});
    return page;
  }

  #write(page: Page, sent: Partial<Page>): void {
    const { id, order, isTemporary } = page;
    Object.assign(page, sent, { id, order, isTemporary, lastModified: Date.now() });
    page.isValid = page.selectedPerkIds.length === RUNES_OF_A_PAGE;
    this.#currentId = id;
    this.#publish();
  }

  #publish(): void {
    this.#resources.set('/lol-perks/v1/pages', this.all);
    this.#resources.set('/lol-perks/v1/currentpage', this.current ?? null);
    this.#resources.set('/lol-perks/v1/inventory', {
      canAddCustomPage: this.#hasRoom,
      customPageCount: this.#customPageCount,
      isCustomPageCreationUnlocked: true,
      ownedPageCount: OWNED_PAGES,
    });
  }
}

/** A lasting page that the player plays a Swiftplay champion with can't go. */
function isDeletable({ isEditable, isTemporary, quickPlayChampionIds }: Page): boolean {
  return isTemporary === true || (isEditable && !quickPlayChampionIds?.length);
}
