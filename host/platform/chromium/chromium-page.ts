import { Emitter } from "../events";
import type { Page, PageEvents, PageKey, Point, Rectangle } from "../window";
import type { OpenedPage } from "./browser";
import type { Session } from "./debugging-pipe";
import { answerRequest, heldRequests, type RequestRules } from "./page-requests";
import { type WireMessage, type WireSetup, wireScript } from "./page-wire";

/** What every page shares with the platform around it. */
export interface PageSurroundings extends RequestRules {
  readonly wire: Pick<WireSetup, "outName" | "inName" | "ownPages">;
  /** What a window shows until the host loads something. */
  readonly emptyPage: string;
  readonly bridgeScript: string;
  accelerators(): readonly PageKey[];
  acceleratorPressed(key: PageKey): void;
  /** Pixels of the display for one of a page at its natural size. */
  displayScale(): number;
  userActed(pointer: Point): void;
  systemIsDark(isDark: boolean): void;
  download(address: string, page: ChromiumPage): void;
}

const TAB_KEY = { key: "Tab", code: "Tab", windowsVirtualKeyCode: 9 };
const SHIFT = 8;
/** Many times as much in one call, as an archive takes, ends the page's process. */
const MAX_CALL_LENGTH = 4_000_000;

/** A minimized page that stands still misses the one drawing that its picture needs. Asked later, it draws again. */
const CAPTURE_AGAIN_MS = [400, 1000, 2000];

/** The browser tells the names of its network errors only; their numbers never change. */
const NETWORK_ERRORS: Readonly<Record<string, number>> = {
  "net::ERR_TIMED_OUT": -7,
  "net::ERR_CONNECTION_RESET": -101,
  "net::ERR_CONNECTION_REFUSED": -102,
  "net::ERR_EMPTY_RESPONSE": -324,
};
const OTHER_ERROR = -2;
const REPLACED = "net::ERR_ABORTED";

type TakenKeys = { readonly keys: Partial<PageKey>; readonly listener: (key: PageKey) => void };

/** A page in the browser. What is asked of it before its window stands is done once it does. */
export class ChromiumPage extends Emitter<PageEvents> implements Page {
  readonly id: number;
  /** Whether the user is in the page, and a close that the user asked for. The window listens. */
  onFocus: (focused: boolean) => void = () => {};
  onCloseRequest: () => "closes" | "stays" = () => "closes";
  readonly #surroundings: PageSurroundings;
  readonly #pageArguments: readonly string[];
  readonly #takenKeys: TakenKeys[] = [];
  #opened: OpenedPage | undefined;
  #address = "";
  /** Where the main frame's scripts run, and whether the wire stands there. */
  #mainContext: number | undefined;
  #isWired = false;
  #isHostNavigating = false;
  #isEmpty = true;
  #unsent: string[] = [];
  #zoomFactor = 1;

  constructor(id: number, pageArguments: readonly string[], surroundings: PageSurroundings) {
    super();
    this.id = id;
    this.#pageArguments = pageArguments;
    this.#surroundings = surroundings;
  }

  address = () => this.#address;
  zoomFactor = () => this.#zoomFactor;
  areDeveloperToolsOpen = () => false;

  /** The page got its place in the browser, or a new one after the browser took the old one away. */
  async attach(opened: OpenedPage): Promise<void> {
    this.#opened = opened;
    const { session } = opened;
    this.#listen(session);
    const { wire, bridgeScript } = this.#surroundings;
    const source = `${wireScript(this.#wireSetup())}\n${bridgeScript}`;
    const steps = [
      session.send("Page.enable"),
      session.send("Runtime.enable"),
      session.send("Runtime.addBinding", { name: wire.outName }),
      session.send("Page.addScriptToEvaluateOnNewDocument", { source }),
      session.send("Fetch.enable", { patterns: heldRequests(this.#surroundings) }),
      opened.start(),
    ];
    await Promise.all(steps);
    if (this.#address) this.load(this.#address);
  }

  /** It lost its place. What it is told waits for the next one. */
  detach(): void {
    this.#opened = undefined;
    this.#mainContext = undefined;
    this.#isWired = false;
    this.#isEmpty = true;
  }

  load(address: string): void {
    this.#address = address;
    this.#isHostNavigating = true;
    this.#isWired = false;
    void this.#navigate(address);
  }

  reload(): void {
    this.#isHostNavigating = true;
    this.#opened?.session.tell("Page.reload");
  }

  post(text: string): void {
    if (this.#isWired) this.#send(text);
    else this.#unsent.push(text);
  }

  async run(script: string): Promise<unknown> {
    if (!this.#opened) throw new Error("The page isn't there yet.");
    const { result, exceptionDetails } = await this.#opened.session.send("Runtime.evaluate", {
      expression: script,
      awaitPromise: true,
      returnByValue: true,
    });
    if (!exceptionDetails) return result.value;
    throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
  }

  async capture(area?: Rectangle): Promise<Uint8Array> {
    if (!this.#opened) throw new Error("The page isn't there yet.");
    const { session } = this.#opened;
    const picture = { format: "png", ...(area && { clip: { ...area, scale: 1 } }) } as const;
    const repeats = CAPTURE_AGAIN_MS.map((ms) =>
      setTimeout(() => session.tell("Page.captureScreenshot", picture), ms),
    );
    try {
      const { data } = await session.send("Page.captureScreenshot", picture);
      return Buffer.from(data, "base64");
    } finally {
      for (const repeat of repeats) clearTimeout(repeat);
    }
  }

  download(address: string): void {
    this.#surroundings.download(address, this);
  }

  setZoomFactor(factor: number): void {
    this.#callIn("zoom", factor);
  }

  takeKeys(keys: Partial<PageKey> & { key: string }, listener: (key: PageKey) => void): void {
    this.#takenKeys.push({ keys, listener });
    this.refreshKeys();
  }

  /** Tells the page which keys the host wants, after they changed. */
  refreshKeys(): void {
    const { takenKeys, accelerators } = this.#wireSetup();
    if (this.#isWired) this.#callIn("keys", { takenKeys, accelerators });
  }

  pressKey({ key, shift }: { key: string; shift?: boolean }): void {
    if (key !== TAB_KEY.key) throw new Error(`The host can't press "${key}".`);
    this.#callIn("passNextKey");
    const stroke = { ...TAB_KEY, modifiers: shift ? SHIFT : 0 };
    this.#opened?.session.tell("Input.dispatchKeyEvent", { type: "rawKeyDown", ...stroke });
    this.#opened?.session.tell("Input.dispatchKeyEvent", { type: "keyUp", ...stroke });
  }

  // The browser shows its own menu for text, with spelling, so the host is never asked for these.
  edit(): void {}
  replaceMisspelling(): void {}
  addToDictionary(): void {}
  openDeveloperTools(): void {}

  async #navigate(url: string): Promise<void> {
    // One that closes meanwhile has nothing to tell.
    const answer = await this.#opened?.session.send("Page.navigate", { url }).catch(() => undefined);
    const error = answer?.errorText;
    // What a newer address has replaced didn't fail.
    if (!error || error === REPLACED || url !== this.#address) return;
    this.emit("load-failed", {
      code: NETWORK_ERRORS[error] ?? OTHER_ERROR,
      description: error.replace("net::", ""),
    });
  }

  #listen(session: Session): void {
    session.on("Runtime.executionContextCreated", ({ context }) => {
      if (!context.auxData?.isDefault || context.auxData.frameId !== this.#opened?.targetId) return;
      this.#mainContext = context.id;
      this.#isWired = false;
    });
    session.on("Runtime.bindingCalled", ({ payload, executionContextId }) => {
      // The wire leaves frames without a way out; a call from elsewhere than the page itself is a forgery.
      if (executionContextId !== this.#mainContext) return;
      if (!this.#isWired) this.#sendUnsent();
      this.#hear(JSON.parse(payload));
    });
    session.on("Fetch.requestPaused", (event) => {
      const ask = (navigation: PageEvents["will-navigate"]) => this.emit("will-navigate", navigation);
      const leaving = this.#isHostNavigating ? undefined : { frameId: this.#opened?.targetId ?? "", ask };
      answerRequest(session, event, this.#surroundings, leaving);
    });
    session.on("Page.frameNavigated", ({ frame }) => {
      const isMainFrame = frame.parentId === undefined;
      // In place of what it can't reach, the browser shows a page of its own. The next try goes where this one did.
      const address = frame.unreachableUrl ?? frame.url + (frame.urlFragment ?? "");
      if (isMainFrame) this.#isEmpty = frame.url === this.#surroundings.emptyPage;
      if (this.#isEmpty) return;
      if (isMainFrame) this.#arrive(session, address);
      this.emit("did-navigate", { address, isMainFrame, isSameDocument: false });
    });
    session.on("Page.navigatedWithinDocument", ({ frameId, url }) => {
      const isMainFrame = frameId === this.#opened?.targetId;
      if (isMainFrame) this.#address = url;
      this.emit("did-navigate", { address: url, isMainFrame, isSameDocument: true });
    });
    session.on("Page.domContentEventFired", () => {
      if (!this.#isEmpty) this.emit("ready-to-show", undefined);
    });
    session.on("Page.loadEventFired", () => {
      if (!this.#isEmpty) this.emit("did-load", undefined);
    });
    session.on("Page.windowOpen", ({ url }) => this.emit("open-window", { address: url }));
    session.on("Inspector.targetCrashed", () => {
      this.#mainContext = undefined;
      this.#isWired = false;
      this.emit("gone", { reason: "crashed", exitCode: 1 });
    });
    session.on("Page.javascriptDialogOpening", ({ type }) => {
      if (type !== "beforeunload") return;
      const accept = this.#isHostNavigating || this.onCloseRequest() === "closes";
      session.tell("Page.handleJavaScriptDialog", { accept });
    });
  }

  #sendUnsent(): void {
    this.#isWired = true;
    const unsent = this.#unsent;
    this.#unsent = [];
    for (const text of unsent) this.#send(text);
  }

  #send(text: string): void {
    for (let start = 0; start === 0 || start < text.length; start += MAX_CALL_LENGTH) {
      const end = start + MAX_CALL_LENGTH;
      this.#callIn("text", text.slice(start, end), start, end >= text.length);
    }
  }

  #arrive(session: Session, address: string): void {
    this.#address = address;
    this.#isHostNavigating = false;
    // The empty page that the window opened with is nowhere to go back to.
    session.tell("Page.resetNavigationHistory");
    // Only a page that somebody used is asked before it closes.
    session.tell("Runtime.evaluate", { expression: "0", userGesture: true });
  }

  #hear(message: WireMessage): void {
    switch (message.kind) {
      case "post":
        this.emit("message", { text: message.text, isMainFrame: true, address: this.#address });
        break;
      case "focus":
        this.onFocus(message.focused);
        break;
      case "pointer":
        this.#surroundings.userActed(message);
        break;
      case "dark":
        this.#surroundings.systemIsDark(message.isDark);
        break;
      case "zoom":
        this.#zoomFactor = message.factor;
        break;
      case "open":
        this.emit("open-window", message);
        break;
      case "taken-key":
        this.#takenKeys[message.id]?.listener(message.key);
        break;
      case "accelerator":
        this.#surroundings.acceleratorPressed(message.key);
    }
  }

  #wireSetup(): WireSetup {
    const { wire, schemeAddress, schemes, accelerators, displayScale } = this.#surroundings;
    return {
      ...wire,
      schemeAddress,
      schemes: [...schemes.keys()],
      pageArguments: this.#pageArguments,
      takenKeys: this.#takenKeys.map(({ keys }, id) => ({ ...keys, id })),
      accelerators: accelerators(),
      displayScale: displayScale(),
    };
  }

  #callIn(name: "text" | "keys" | "zoom" | "passNextKey", ...values: unknown[]): void {
    const { inName } = this.#surroundings.wire;
    const given = values.map((value) => JSON.stringify(value)).join();
    this.#opened?.session.tell("Runtime.evaluate", { expression: `globalThis.${inName}?.${name}(${given})` });
  }
}
