import { HocuspocusProvider, HocuspocusProviderWebsocket, WebSocketStatus } from "@hocuspocus/provider";
import { Doc, decodeStateVector } from "yjs";
import { CollaborationCursorsManager } from "@/client/editor/collaboration/carets/cursors-manager";
import { BROADCAST_PREFIX } from "@/shared/collaboration/broadcasts";
import { parseCollaborationDocumentName } from "@/shared/collaboration/document-name";
import { hasOrigin, originOf } from "@/shared/collaboration/document-origin";
import { REFUSED_EDIT, TOO_MUCH_OPEN } from "@/shared/collaboration/refused-edit";
import { HOUR_MS, MINUTE_MS } from "@/shared/durations";
import {
  type AwarenessState,
  type AwarenessStates,
  type AwarenessUser,
  awarenessUserOf,
  type CollaboratingUser,
} from "./awareness-state";
import { CollaborationAwareness } from "./collaboration-awareness";
import { CollaborationEstablishmentGate } from "./establishment-gate";
import { LocalCopy } from "./local-copy";
import { OthersChanges } from "./others-changes";
import { type SeenCounts, SeenLetters } from "./seen-letters";
import { readServiceState } from "./service-state";
import { dropSpareLine } from "./spare-line";
import { CollaborationTokenCache } from "./token-cache";
import { UnconfirmedChanges } from "./unconfirmed-changes";

const TOKEN_REUSE_MS = MINUTE_MS;
const RESYNC_MS = 4000;
const OPENING_LIMIT = 20;
const OPENING_SLOT_MS = 30_000;
const FIRST_RETRY_MS = 1000;
const LONGEST_RETRY_MS = 16_000;
/** Somebody who only glances at another tab is back before the others see them leave. */
const REST_AFTER_MS = 3000;

const BROADCAST = "korvel:stateless";

const SOCKET_SETTINGS = {
  // A connection on which nothing arrived for so long is opened anew.
  messageReconnectTimeout: HOUR_MS,
  delay: 1000,
  factor: 1.1,
  maxDelay: 10_000,
};

type SendParameters = Parameters<HocuspocusProvider["send"]>;
type MessageEvent = Parameters<HocuspocusProvider["onMessage"]>[0];

/** This window's handle on one shared document. All of them travel over the window's one socket. */
export class KorvelCollaborationProvider extends HocuspocusProvider {
  static readonly MAX_AUTH_RETRIES = 3;
  static readonly aliveInstances = new Map<string, KorvelCollaborationProvider>();
  static readonly establishmentGate = new CollaborationEstablishmentGate<KorvelCollaborationProvider>(
    OPENING_LIMIT,
    OPENING_SLOT_MS,
  );
  static websocketProvider: HocuspocusProviderWebsocket | undefined;
  static collaborationServerUrl: string | undefined;
  static authToken: CollaborationTokenCache | undefined;

  static configure(
    collaborationServerUrl: string,
    fetchToken: () => Promise<string>,
    getSession: () => unknown,
  ): void {
    KorvelCollaborationProvider.collaborationServerUrl = collaborationServerUrl;
    KorvelCollaborationProvider.authToken = new CollaborationTokenCache(
      fetchToken,
      TOKEN_REUSE_MS,
      getSession,
    );
  }

  static initWebsocket(url: string): HocuspocusProviderWebsocket {
    KorvelCollaborationProvider.websocketProvider ??= new HocuspocusProviderWebsocket({
      url,
      ...SOCKET_SETTINGS,
    });
    return KorvelCollaborationProvider.websocketProvider;
  }

  /** The live provider of a document, made and attached when there is none. The caller doesn't hold it yet. */
  static instanceForDocumentName(name: string): KorvelCollaborationProvider {
    const alive = KorvelCollaborationProvider.aliveInstances.get(name);
    if (alive) return alive;
    const { collaborationServerUrl: url, authToken } = KorvelCollaborationProvider;
    if (!url || !authToken) throw new Error("KorvelCollaborationProvider is not configured");
    const provider = new KorvelCollaborationProvider(
      name,
      KorvelCollaborationProvider.initWebsocket(url),
      authToken,
    );
    KorvelCollaborationProvider.aliveInstances.set(name, provider);
    // The token is on its way while the socket connects. A failure counts when the document needs it.
    authToken.get().catch(() => {});
    provider.attach();
    return provider;
  }

  /** Tries to connect at once instead of after the pause that has grown by now. */
  static reconnectWebsocket(): void {
    const socket = KorvelCollaborationProvider.websocketProvider;
    if (socket?.status === WebSocketStatus.Disconnected) void socket.connect();
  }

  /** Lets go of every document and of the socket: what the next person opens here is theirs alone. */
  static closeAll(): void {
    for (const provider of [...KorvelCollaborationProvider.aliveInstances.values()]) provider.destroy(true);
    KorvelCollaborationProvider.websocketProvider?.destroy();
    KorvelCollaborationProvider.websocketProvider = undefined;
  }

  /** Whether the service's document has been here, even if the connection is lost by now. */
  hasSynced = false;
  /** The service can't take what was written here: nothing more is sent, nor heard, until `startAnew`. */
  isRefused = false;
  /** The document opens once this person has closed others. */
  isWaitingForSpace = false;
  persistence: LocalCopy | undefined;
  authRetriesCount = 0;
  authRetryTimeout: ReturnType<typeof setTimeout> | undefined;
  referenceCount = 0;
  lastSentToken: string | undefined;
  admitted = false;
  readonly collaborationCursorsManager = new CollaborationCursorsManager();
  readonly limitsEstablishment: boolean;
  readonly #authToken: CollaborationTokenCache;
  readonly #changes = new UnconfirmedChanges();
  readonly #seenLetters: SeenLetters;
  readonly #othersChanges = new OthersChanges<MessageEvent>((messages) => {
    // In one transaction, so that an editor is changed once.
    this.document.transact(() => {
      for (const message of messages) super.onMessage(message);
    }, this);
  });
  #toldChanges = 0;
  #viewers = 0;
  #works = 0;
  #restTimeout: ReturnType<typeof setTimeout> | undefined;
  #stateBeforeRest: AwarenessState | undefined;
  #isKnownDocument = false;
  #isDestroyed = false;

  private constructor(
    name: string,
    websocketProvider: HocuspocusProviderWebsocket,
    authToken: CollaborationTokenCache,
  ) {
    const document = new Doc();
    super({
      name,
      websocketProvider,
      document,
      awareness: new CollaborationAwareness(document),
      forceSyncInterval: RESYNC_MS,
    });
    this.#authToken = authToken;
    this.#seenLetters = new SeenLetters(document);
    const { actionItemId, isActionItems } = parseCollaborationDocumentName(name);
    this.limitsEstablishment = actionItemId !== undefined;
    this.on("synced", () => {
      if (!this.hasSynced && !isActionItems) dropSpareLine(document);
      this.hasSynced = true;
      this.authRetriesCount = 0;
      this.releaseEstablishmentSlot();
    });
    for (const event of ["synced", "unsyncedChanges"]) this.on(event, () => this.#restSoon());
  }

  retain(): this {
    this.referenceCount++;
    return this;
  }

  release(): void {
    this.referenceCount = Math.max(0, this.referenceCount - 1);
    if (this.referenceCount === 0) this.destroy();
  }

  /**
   * Somebody looks at the document. Gives the function that ends it. While all its views wait out of sight the document
   * has no connection: nobody is here then, and others' changes come when somebody looks again.
   */
  view(): () => void {
    clearTimeout(this.#restTimeout);
    if (this.#viewers === 0 && (this.#stateBeforeRest || !this.isAttached)) this.#wake();
    this.#viewers++;
    return () => {
      this.#viewers--;
      this.#restSoon();
    };
  }

  /**
   * Something goes on in the document, seen or not. Gives the function that ends it. Out of sight it keeps the connection,
   * while its user is gone for the others.
   */
  work(): () => void {
    this.#works++;
    return () => {
      this.#works--;
      this.#restSoon();
    };
  }

  #restSoon(): void {
    clearTimeout(this.#restTimeout);
    if (this.#isDestroyed || !this.#mayRest()) return;
    this.#restTimeout = setTimeout(() => {
      if (this.#mayRest()) this.#rest();
    }, REST_AFTER_MS);
  }

  /** Not before the service has everything that was written here. */
  #mayRest(): boolean {
    const isLeft = this.referenceCount > 0 && this.#viewers === 0;
    return isLeft && this.synced && this.#changes.count === 0 && !this.isUserRecording();
  }

  #rest(): void {
    this.#stateBeforeRest ??= this.#localState;
    this.awareness?.setLocalState(this.#works > 0 ? {} : null);
    if (this.#works > 0) return;
    this.#forgetConnection();
    this.detach();
  }

  #wake(): void {
    clearTimeout(this.authRetryTimeout);
    this.authRetriesCount = 0;
    if (this.#stateBeforeRest) {
      this.awareness?.setLocalState({ ...this.#stateBeforeRest, ...this.#localState });
      this.#stateBeforeRest = undefined;
    }
    this.attach();
  }

  /** While this user records a meeting here, the others keep seeing it, even when no view is left. */
  override destroy(force = false): void {
    if (this.#isDestroyed || (!force && this.isUserRecording())) return;
    this.#isDestroyed = true;
    clearTimeout(this.authRetryTimeout);
    clearTimeout(this.#restTimeout);
    this.#othersChanges.drop();
    super.destroy();
    void this.persistence?.close();
    this.collaborationCursorsManager.destroy();
    this.referenceCount = 0;
    const { aliveInstances } = KorvelCollaborationProvider;
    if (aliveInstances.get(this.name) === this) aliveInstances.delete(this.name);
  }

  get name(): string {
    return this.configuration.name;
  }

  // Who is here

  isUserRecording(): boolean {
    return Boolean(this.#localState.user?.isRecordingSince);
  }

  getAwarenessStates(): AwarenessStates {
    return this.awareness?.getStates() ?? new Map();
  }

  getClientAwarenessState(clientId: number): AwarenessState | null {
    return this.getAwarenessStates().get(clientId) ?? null;
  }

  propagateUserStateUpdate(fields: Partial<AwarenessUser>, user: CollaboratingUser): void {
    const state = this.#localState;
    this.awareness?.setLocalState({ ...state, user: { ...awarenessUserOf(user), ...state.user, ...fields } });
  }

  propagateChatTypingState(chatId: string | null | undefined, user: CollaboratingUser): void {
    this.propagateUserStateUpdate({ isTypingInChat: chatId ?? null }, user);
  }

  propagateChatDictationState(chatId: string | null | undefined, user: CollaboratingUser): void {
    this.propagateUserStateUpdate({ isDictatingInChat: chatId ?? null }, user);
  }

  get #localState(): AwarenessState {
    return this.awareness?.getLocalState() ?? {};
  }

  override awarenessUpdateHandler(
    { added, updated, removed }: Record<"added" | "updated" | "removed", number[]>,
    origin: unknown,
  ): void {
    const { clientID } = this.document;
    const changed = [...added, ...updated, ...removed];
    // Each window speaks for itself: passing on what the others said would multiply every move of a caret.
    if (changed.includes(clientID)) {
      super.awarenessUpdateHandler({ added: [], updated: [clientID], removed: [] }, origin);
    }
    for (const id of changed) {
      this.collaborationCursorsManager.handleAwarenessUpdate(
        id,
        this.getClientAwarenessState(id)?.cursor ?? null,
      );
    }
  }

  // Broadcasts

  /** Hears what others in the document send, and possibly what this window sent. Gives the function that ends it. */
  onBroadcastMessage(handler: (text: string) => void): () => void {
    const hear = (payload: string) => handler(payload.slice(BROADCAST_PREFIX.length));
    this.on(BROADCAST, hear);
    return () => void this.off(BROADCAST, hear);
  }

  sendBroadcastMessage(text: string): void {
    this.sendStateless(BROADCAST_PREFIX + text);
  }

  override receiveStateless(payload: string): void {
    super.receiveStateless(payload);
    if (payload.startsWith(BROADCAST_PREFIX)) this.emit(BROADCAST, payload);
  }

  // Opening

  override async onOpen(event: Parameters<HocuspocusProvider["onOpen"]>[0]): Promise<void> {
    if (this.document.isDestroyed) {
      this.detach();
      return;
    }
    if (!this.limitsEstablishment) {
      await super.onOpen(event);
      return;
    }
    this.admitted = false;
    KorvelCollaborationProvider.establishmentGate.request(this, () => {
      this.admitted = true;
      super.onOpen(event).catch((error) => this.permissionDeniedHandler(`Failed to open document: ${error}`));
    });
  }

  override async getToken(): Promise<string> {
    this.lastSentToken = undefined;
    this.lastSentToken = await this.#authToken.get();
    // What was typed before a reload must be here first: in a line that somebody has replaced it would arrive dead.
    await this.persistence?.whenLoaded;
    return this.lastSentToken;
  }

  override permissionDeniedHandler(reason: string): void {
    if (reason === REFUSED_EDIT) {
      this.isRefused = true;
      this.detach();
      this.emit("refused");
      return;
    }
    this.#setWaitingForSpace(reason === TOO_MUCH_OPEN);
    super.permissionDeniedHandler(reason);
    const isRefused = this.lastSentToken !== undefined && !this.isWaitingForSpace;
    this.#authToken.forget(this.lastSentToken);
    this.#openAgainLater({ isRefused });
  }

  override authenticatedHandler(scope: string): void {
    this.#setWaitingForSpace(false);
    super.authenticatedHandler(scope);
  }

  #setWaitingForSpace(isWaiting: boolean): void {
    if (isWaiting === this.isWaitingForSpace) return;
    this.isWaitingForSpace = isWaiting;
    this.emit("waitingForSpace");
  }

  /** A refused document is tried a few times, one for which there is no token or no space yet until it opens. */
  #openAgainLater({ isRefused }: { readonly isRefused: boolean }): void {
    this.detach();
    clearTimeout(this.authRetryTimeout);
    if (this.#isDestroyed) return;
    if (isRefused && this.authRetriesCount >= KorvelCollaborationProvider.MAX_AUTH_RETRIES) return;
    this.authRetriesCount++;
    const longest = Math.min(LONGEST_RETRY_MS, FIRST_RETRY_MS * 2 ** (this.authRetriesCount - 1));
    this.authRetryTimeout = setTimeout(() => this.attach(), (longest * (1 + Math.random())) / 2);
  }

  override onClose(): void {
    this.#forgetConnection();
    // The socket stands: the service closed this document alone, because rights have changed.
    const { status } = this.configuration.websocketProvider;
    if (!this.isAttached || status !== WebSocketStatus.Connected) return;
    this.#openAgainLater({ isRefused: true });
    this.emit("dismissed");
  }

  #forgetConnection(): void {
    this.#othersChanges.applyAll();
    super.onClose();
    this.#changes.disconnected();
    this.#isKnownDocument = false;
    this.releaseEstablishmentSlot();
    this.admitted = false;
  }

  override attach(): void {
    if (!this.isRefused) super.attach();
  }

  override detach(): void {
    super.detach();
    this.releaseEstablishmentSlot();
    this.admitted = false;
  }

  releaseEstablishmentSlot(): void {
    if (this.limitsEstablishment) KorvelCollaborationProvider.establishmentGate.release(this);
  }

  // Changes

  /** Keeps a copy in the browser, under a name that no other person on this machine opens. */
  openLocalCopy(userId: string): void {
    if (this.persistence) return;
    this.persistence = new LocalCopy(`${userId}:${this.name}`, this.document);
    void this.persistence.whenLoaded.then(() => {
      if (this.synced) this.forceSync();
    });
  }

  override documentUpdateHandler(update: Uint8Array, origin: unknown): void {
    // What the local copy holds goes out with the next synchronisation, and only as far as the service lacks it.
    if (origin === undefined || origin !== this.persistence) super.documentUpdateHandler(update, origin);
    if (origin !== this) this.#othersChanges.followOwnChange();
  }

  /** Which letters the others may not know. */
  get seenLetters(): SeenCounts {
    return this.#seenLetters.counts;
  }

  override forceSync(): void {
    const isConnected = this.configuration.websocketProvider.status === WebSocketStatus.Connected;
    if (this.isAttached && isConnected) super.forceSync();
  }

  override send(...[message, values]: SendParameters): void {
    const isWaiting = this.limitsEstablishment && !this.admitted;
    const isOffline = this.configuration.websocketProvider.status !== WebSocketStatus.Connected;
    // Nothing waits for the connection: opening the document brings both sides together anyway.
    if (isWaiting || isOffline || !this.isAttached || this.document.isDestroyed) return;
    if ("update" in values) this.#changes.sentChange();
    // The library's answer to the question what this window has and the service lacks.
    else if ("encoder" in values) this.#changes.sentEverything();
    super.send(message, values);
  }

  override onMessage(event: MessageEvent): void {
    if (this.persistence && !this.#isKnownDocument) {
      const state = readServiceState(event.data as ArrayBuffer);
      if (state && !hasOrigin(state, originOf(this.document))) {
        // The service lost the document and began another one. Together they would hold the text twice.
        void this.startAnew();
        return;
      }
      if (state && this.persistence.answersForOthers) this.#seenLetters.compare(decodeStateVector(state));
      this.#isKnownDocument = this.synced;
    }
    if (!this.#othersChanges.take(event)) super.onMessage(event);
  }

  /** Lets go of what only this window knows, and has its views open the document as the others have it. */
  async startAnew(): Promise<void> {
    this.detach();
    await this.persistence?.remove();
    this.emit("replaced");
  }

  override incrementUnsyncedChanges(): void {
    this.#changes.changed();
    this.emit("unsyncedChanges");
  }

  override decrementUnsyncedChanges(): void {
    this.#changes.answered();
    if (this.#changes.count === 0) this.#seenLetters.confirm();
    this.emit("unsyncedChanges");
  }

  /** The library counts a change with every synchronisation. Here the number is that of the changes not yet safe. */
  protected override emit(event: string, ...values: unknown[]): this {
    if (event !== "unsyncedChanges") return super.emit(event, ...values);
    const { count } = this.#changes;
    const isNews = count !== this.#toldChanges;
    this.unsyncedChanges = count;
    this.#toldChanges = count;
    return isNews ? super.emit(event, { number: count }) : this;
  }
}
