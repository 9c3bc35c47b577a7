import { cancellable, Emitter } from "../events";
import type { Page, PageEvents, PageKey, PageNavigation, Rectangle } from "../window";

/** A page that shows nothing: it records what the host does with it, and tests speak in its place. */
export class MemoryPage extends Emitter<PageEvents> implements Page {
  readonly id: number;
  /** The addresses that the host loaded, oldest first. */
  readonly loaded: string[] = [];
  /** The texts that the host posted, oldest first. */
  readonly received: string[] = [];
  readonly pressedKeys: { readonly key: string; readonly shift?: boolean }[] = [];
  readonly edits: string[] = [];
  readonly downloads: string[] = [];
  readonly dictionary: string[] = [];
  /** What scripts answer. */
  runScript: (script: string) => unknown = () => undefined;
  /** What a capture answers. */
  picture: (area?: Rectangle) => Uint8Array | Promise<Uint8Array> = () => new Uint8Array();
  readonly #takenKeys: { keys: Partial<PageKey>; listener: (key: PageKey) => void }[] = [];
  #address = "about:blank";
  #zoomFactor = 1;
  #areDeveloperToolsOpen = false;

  constructor(id: number) {
    super();
    this.id = id;
  }

  address = () => this.#address;
  zoomFactor = () => this.#zoomFactor;
  areDeveloperToolsOpen = () => this.#areDeveloperToolsOpen;

  load(address: string): void {
    this.loaded.push(address);
    this.#arriveAt({ address, isMainFrame: true, isSameDocument: false });
  }

  reload(): void {
    this.load(this.#address);
  }

  post(text: string): void {
    this.received.push(text);
  }

  async run(script: string): Promise<unknown> {
    return this.runScript(script);
  }

  async capture(area?: Rectangle): Promise<Uint8Array> {
    return this.picture(area);
  }

  download(address: string): void {
    this.downloads.push(address);
  }

  setZoomFactor(factor: number): void {
    this.#zoomFactor = factor;
  }

  takeKeys(keys: Partial<PageKey> & { key: string }, listener: (key: PageKey) => void): void {
    this.#takenKeys.push({ keys, listener });
  }

  pressKey(key: { key: string; shift?: boolean }): void {
    this.pressedKeys.push(key);
  }

  edit(command: string): void {
    this.edits.push(command);
  }

  replaceMisspelling(word: string): void {
    this.edits.push(`replace:${word}`);
  }

  addToDictionary(word: string): void {
    this.dictionary.push(word);
  }

  openDeveloperTools(): void {
    this.#areDeveloperToolsOpen = true;
  }

  /** The page posts a text to the host, as its bridge script does. */
  say(text: string, from: { isMainFrame?: boolean; address?: string } = {}): void {
    this.emit("message", { text, isMainFrame: true, address: this.#address, ...from });
  }

  /** The page goes somewhere by itself. False when the host kept it from going. */
  navigate(address: string, details: Partial<PageNavigation> = {}): boolean {
    const navigation = { address, isMainFrame: true, isSameDocument: false, ...details };
    const event = cancellable(navigation);
    this.emit("will-navigate", event);
    if (!event.cancelled) this.#arriveAt(navigation);
    return !event.cancelled;
  }

  /** The user presses a key. True when it reached the page. */
  type(key: Partial<PageKey> & { key: string }): boolean {
    const pressed: PageKey = { shift: false, control: false, alt: false, meta: false, ...key };
    const taker = this.#takenKeys.find(({ keys }) =>
      Object.entries(keys).every(([name, value]) => pressed[name as keyof PageKey] === value),
    );
    taker?.listener(pressed);
    return !taker;
  }

  #arriveAt(navigation: PageNavigation): void {
    if (navigation.isMainFrame) this.#address = navigation.address;
    this.emit("did-navigate", navigation);
  }
}
