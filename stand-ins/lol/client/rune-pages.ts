import type { LolApiPerksPageData } from '@corvantile/game-lol/client/payloads';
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

/** The account's rune pages. It starts with a fixed preset and one page of the player's, and has room for one more. */
export class RunePages {
  /** The pages that the client will not store, as when a patch has removed one of their runes. */
  refuses: (sent: Partial<LolApiPerksPageData>) => boolean = () => false;
  readonly #resources: Resources;
  #pages: LolApiPerksPageData[] = [];
  #currentId = 0;
  #nextId = 1_700_000_001;

  constructor(resources: Resources) {
    this.#resources = resources;
    this.#add({ ...runesOf(RUNE_PAGES.attacks), name: 'Preset', isEditable: false, isDeletable: false });
    this.#add({ ...runesOf(RUNE_PAGES.control), name: 'My page' });
  }

  get all(): LolApiPerksPageData[] {
    return this.#pages.map((page) => {
      const current = page.id === this.#currentId;
      return { ...page, current, isActive: current };
    });
  }

  get current(): LolApiPerksPageData | undefined {
    return this.all.find((page) => page.current);
  }

  create(sent: Partial<LolApiPerksPageData>): Response {
    if (this.refuses(sent)) return clientError(400, 'Invalid page');
    if (this.#customPageCount >= OWNED_PAGES) return clientError(400, 'Max pages reached');
    const { id } = this.#add({ ...sent, isEditable: true, isDeletable: true });
    return Response.json(this.all.find((page) => page.id === id));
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
    if (!page.isDeletable) return clientError(400, 'Page is not deletable');
    this.#pages = this.#pages.filter((other) => other !== page);
    if (this.#currentId === id) this.#currentId = this.#pages[0]!.id;
    this.#publish();
    return noContent();
  }

  get #customPageCount(): number {
    return this.#pages.filter((page) => page.isDeletable).length;
  }

  #add(sent: Partial<LolApiPerksPageData>): LolApiPerksPageData {
    const page = {
      autoModifiedSelections: [],
      current: true,
      isActive: false,
      isDeletable: true,
      isEditable: true,
      name: '',
      primaryStyleId: -1,
      selectedPerkIds: [],
      subStyleId: -1,
      ...sent,
      id: this.#nextId++,
      isValid: sent.selectedPerkIds?.length === RUNES_OF_A_PAGE,
      lastModified: Date.now(),
      order: this.#pages.length,
    };
    this.#pages.push(page);
    if (page.current) this.#currentId = page.id;
    this.#publish();
    return page;
  }

  #publish(): void {
    const customPageCount = this.#customPageCount;
    this.#resources.set('/lol-perks/v1/pages', this.all);
    this.#resources.set('/lol-perks/v1/currentpage', this.current);
    this.#resources.set('/lol-perks/v1/inventory', {
      canAddCustomPage: customPageCount < OWNED_PAGES,
      customPageCount,
      isCustomPageCreationUnlocked: true,
      ownedPageCount: OWNED_PAGES,
    });
  }
}
