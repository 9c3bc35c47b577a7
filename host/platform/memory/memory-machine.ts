/*
 * Plays the machine around the host in memory, so that tests need no real system. The host calls
 * these classes as it would the platform, while a test sets their public fields to choose the
 * answers and reads back what was recorded. Fields are read at the time of a call, so a change
 * counts from the next call on. Changing a field tells no listener: among the methods here only
 * set() of the displays emits an event, and a test emits others itself.
 */
import { Emitter, type Unsubscribe } from "../events";
import { matchesHost } from "../hosts";
import type {
  Display,
  Displays,
  MessageBox,
  MicrophoneActivity,
  OutgoingRequest,
  Permissions,
  Power,
  PowerEvents,
  ProgramEvents,
  RunningProgram,
  Secrets,
  SystemAccess,
  Theme,
} from "../platform";
import { nearestDisplay } from "../rectangles";
import type { NativeWindow, Point } from "../window";

export class MemoryDisplays extends Emitter<{ changed: undefined }> implements Displays {
  #all: readonly Display[] = [display(1, { x: 0, y: 0, width: 1920, height: 1080 }, 40)];
  pointerPosition: Point = { x: 0, y: 0 };

  all = () => this.#all;
  /**
   * With no displays left, an empty one stands in, so that callers, nearestTo among them, get a
   * display in any case.
   */
  primary = () => this.#all[0] ?? display(1, { x: 0, y: 0, width: 0, height: 0 }, 0);
  pointer = () => this.pointerPosition;
  nearestTo = (point: Point) => nearestDisplay(this.#all, point) ?? this.primary();

  /** Replaces the displays; the first one is the primary. */
  set(...displays: readonly (Partial<Display> & Pick<Display, "workArea">)[]): void {
    // What the test gives comes last and overrides the defaults. Without bounds of its own a
    // display has no task bar, as its bounds equal its work area.
    this.#all = displays.map((given, index) => ({
      id: index + 1,
      bounds: given.workArea,
      scaleFactor: 1,
      ...given,
    }));
    this.emit("changed", undefined);
  }
}

function display(id: number, bounds: Display["bounds"], taskBarHeight: number): Display {
  // The task bar lies at the bottom: a height of 1080 with a bar of 40 leaves a work area of 1040,
  // and x and y stay.
  const workArea = { ...bounds, height: bounds.height - taskBarHeight };
  return { id, bounds, workArea, scaleFactor: 1 };
}

export class MemoryDialogs {
  /** The message boxes that the host showed. */
  readonly shown: (MessageBox & { readonly parent: NativeWindow | undefined })[] = [];
  /** Which button the user presses, by its label. Pressing none leaves the box open. */
  answer: (box: MessageBox) => string | undefined = () => undefined;
  files: readonly string[] = [];
  savePath: string | undefined;

  showMessage(box: MessageBox, parent?: NativeWindow): Promise<number> {
    // Recorded before the answer is asked for, so a box that stays open is listed too.
    this.shown.push({ ...box, parent });
    const label = this.answer(box);
    if (label === undefined) return new Promise(() => {});
    // Answers the button's position. A box without buttons counts as having a single "OK" at 0,
    // and a label that the box lacks gives -1.
    return Promise.resolve((box.buttons ?? ["OK"]).indexOf(label));
  }

  chooseFiles = async () => this.files;
  chooseSavePath = async () => this.savePath;
}

export class MemoryPower extends Emitter<PowerEvents> implements Power {
  idle = 0;
  /** How many keep the machine awake. */
  blockers = 0;
  idleSeconds = () => this.idle;

  preventSuspension(): Unsubscribe {
    this.blockers += 1;
    // Each blocker remembers its own release. A second call would otherwise take away the count of
    // another that is still held.
    let isReleased = false;
    return () => {
      if (!isReleased) this.blockers -= 1;
      isReleased = true;
    };
  }
}

export class MemoryTheme extends Emitter<{ changed: undefined }> implements Theme {
  isDark = false;
  nativeTheme: "system" | "light" | "dark" = "system";
  systemUsesDarkColors = () => this.isDark;

  setNativeTheme(theme: "system" | "light" | "dark"): void {
    // Only recorded: isDark, and with it what systemUsesDarkColors answers, stays as the test set
    // it.
    this.nativeTheme = theme;
  }
}

export class MemoryNetwork {
  online = true;
  readonly declaredSchemes: string[] = [];
  readonly #schemes = new Map<string, (request: Request) => Promise<Response>>();
  readonly #rewrites: { hosts: readonly string[]; rewrite: (request: OutgoingRequest) => Headers }[] = [];

  isOnline = () => this.online;

  rewriteHeaders(hosts: readonly string[], rewrite: (request: OutgoingRequest) => Headers): void {
    this.#rewrites.push({ hosts, rewrite });
  }

  declareScheme(scheme: string): void {
    // Kept for tests to look at. request() goes by the handlers alone and doesn't check whether a
    // scheme was declared.
    this.declaredSchemes.push(scheme);
  }

  handleScheme(scheme: string, answer: (request: Request) => Promise<Response>): void {
    // A second handler for the same scheme replaces the first.
    this.#schemes.set(scheme, answer);
  }

  /** A page asks for an address of a handled scheme. */
  async request(address: string, init?: RequestInit): Promise<Response> {
    // The protocol of a URL ends in a colon, which handlers are registered without: "app:" becomes
    // "app".
    const answer = this.#schemes.get(new URL(address).protocol.slice(0, -1));
    if (!answer) throw new TypeError("Failed to fetch");
    return answer(new Request(address, init));
  }

  /** The headers with which a page's request leaves the machine. */
  headersOf(address: string, headers: HeadersInit = {}): Headers {
    // The host includes a port that isn't the scheme's default, so a pattern for "localhost:4600"
    // doesn't fit "localhost".
    const { host } = new URL(address);
    // Fitting rewrites run in the order they were added, each on the headers that the one before
    // returned. The first gets a copy, so the caller's headers stay unchanged.
    return this.#rewrites
      .filter(({ hosts }) => hosts.some((pattern) => matchesHost(pattern, host)))
      .reduce((current, { rewrite }) => rewrite({ address, headers: current }), new Headers(headers));
  }
}

export class MemoryPermissions implements Permissions {
  readonly access: Record<SystemAccess, "granted" | "denied" | "not-asked"> = {
    microphone: "granted",
    screen: "granted",
    accessibility: "granted",
  };
  /**
   * Until the host sets its own decisions, pages are refused permissions and a screen capture gets
   * no source.
   */
  pagePermission: Parameters<Permissions["decidePagePermissions"]>[0] = () => false;
  screenCapture: Parameters<Permissions["decideScreenCapture"]>[0] = () => undefined;

  decidePagePermissions(decide: typeof this.pagePermission): void {
    this.pagePermission = decide;
  }

  decideScreenCapture(choose: typeof this.screenCapture): void {
    this.screenCapture = choose;
  }

  systemAccess = (kind: SystemAccess) => this.access[kind];
  /**
   * Asking changes nothing: "not-asked" answers false and stays until a test changes the entry.
   */
  requestSystemAccess = async (kind: SystemAccess) => this.access[kind] === "granted";
}

/** Readable by nobody by accident, yet no encryption: it never leaves a test. */
export class MemorySecrets implements Secrets {
  available = true;
  isAvailable = () => this.available;
  /**
   * Flips all bits of each byte, so "s", 0x73, becomes 0x8c. Flipping them again in decrypt
   * restores the text, and the prefix shows that the bytes came from here.
   */
  encrypt = (text: string) => Uint8Array.from(Buffer.from(`sealed:${text}`), (byte) => byte ^ 0xff);

  decrypt(bytes: Uint8Array): string {
    const text = Buffer.from(bytes.map((byte) => byte ^ 0xff)).toString();
    if (!text.startsWith("sealed:")) throw new Error("These bytes were not encrypted here.");
    return text.slice("sealed:".length);
  }
}

export class MemoryClipboard {
  text = "";
  readText = async () => this.text;
  writeText = async (text: string) => {
    this.text = text;
  };
}

/** A started program whose output the test writes. */
export class MemoryProgram extends Emitter<ProgramEvents> implements RunningProgram {
  readonly program: string;
  readonly arguments: readonly string[];
  /** What the host wrote to it. */
  readonly written: string[] = [];
  isStopped = false;

  constructor(program: string, args: readonly string[]) {
    super();
    this.program = program;
    this.arguments = args;
  }

  write(text: string): void {
    this.written.push(text);
  }

  stop(): void {
    // Sets the flag and emits nothing, so a test that needs the program's events after a stop has
    // to emit them.
    this.isStopped = true;
  }
}

export class MemoryMicrophone implements MicrophoneActivity {
  /** Whether the module came with the client. */
  isInstalled = true;
  /**
   * Holds one callback at a time: starting again replaces it, and after stopMonitoring holdBy
   * reaches nobody.
   */
  #callback: ((processIds: readonly string[]) => void) | undefined;

  startMonitoring(callback: (processIds: readonly string[]) => void): void {
    this.#callback = callback;
  }

  stopMonitoring(): void {
    this.#callback = undefined;
  }

  /** These programs use the microphone now. */
  holdBy(...processIds: readonly string[]): void {
    this.#callback?.(processIds);
  }
}

export class MemoryPrograms {
  readonly started: MemoryProgram[] = [];
  /** The programs that the client ships: their paths by their names. */
  readonly bundled = new Map<string, string>();

  resolveBundledExecutable(name: string): string | undefined {
    return this.bundled.get(name);
  }

  start(program: string, args: readonly string[]): MemoryProgram {
    // Starts no process and accepts any path. The same object goes to the host and into started,
    // where a test finds it to emit its output.
    const running = new MemoryProgram(program, args);
    this.started.push(running);
    return running;
  }
}
