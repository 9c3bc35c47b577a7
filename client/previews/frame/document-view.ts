import { oncePerFrame } from "@/client/core/ui/once-per-frame";
import type { PreviewDocumentState } from "@/shared/previews/frame-messages";
import { type DocumentZoom, effectiveZoom, zoomByWheel } from "./document-zoom";
import { readDocumentState } from "./frame-answers";
import type { FrameChannel } from "./frame-channel";

/** After the last step of a zoom it takes so long until marks are shown again. */
const ZOOM_REST_MS = 180;

/** How the document in a frame is shown at the moment. */
export interface ShownDocument {
  /** Unknown until the page has told. */
  readonly document?: PreviewDocumentState;
  readonly zoom: number;
  readonly isZooming: boolean;
}

interface DocumentPlace {
  readonly width: number | undefined;
  /** Kept free for the header that floats over the document. */
  readonly inset: number;
}

/** Knows how a framed document lies, turns its pages and sizes them. The document itself is only in the frame. */
export class DocumentView {
  readonly #channel: FrameChannel;
  readonly #listeners = new Set<() => void>();
  #shown: ShownDocument = { zoom: 1, isZooming: false };
  #zoom: DocumentZoom = { mode: "fit" };
  #place: DocumentPlace = { width: undefined, inset: 0 };
  /** What the page was told last. */
  #toldZoom: number | undefined;
  #toldInset: number | undefined;
  #isFollowing = false;
  #isSized = false;
  #restTimer: ReturnType<typeof setTimeout> | undefined;
  #turned = 0;

  constructor(channel: FrameChannel) {
    this.#channel = channel;
  }

  readonly shown = (): ShownDocument => this.#shown;

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  /**
   * Follows what the person does in the frame. Only documents that are `sized` are fitted and zoomed; of other pages it
   * is enough to know where they are scrolled. Gives the function that ends it.
   */
  start(isSized: boolean): () => void {
    this.#isFollowing = true;
    this.#isSized = isSized;
    const stopListening = this.#channel.listen((type, result) => {
      const document = readDocumentState(result);
      if (!document) return;
      if (type === "document-zoom-input") {
        this.#toldZoom = document.zoom;
        this.#zoom = { mode: "manual", factor: document.zoom };
        this.#noteZooming();
        this.#take(document);
      } else if (type === "document-state") this.#take(document);
    });
    // Much may have changed while nobody followed.
    this.#measure();
    return () => {
      this.#isFollowing = false;
      stopListening();
      this.#tellSoon.cancel();
      this.#turnSoon.cancel();
      clearTimeout(this.#restTimer);
      this.#show({ isZooming: false });
    };
  }

  /** The frame holds a new document, which knows of nothing yet. */
  begin(): void {
    this.#toldZoom = undefined;
    this.#toldInset = undefined;
    if (this.#isFollowing) this.#measure();
  }

  #measure(): void {
    void this.#ask(this.#channel.ask("document-metrics", {}));
  }

  setPlace(place: DocumentPlace): void {
    this.#place = place;
    this.#tellSoon();
  }

  turnTo(pageNumber: number): void {
    void this.#ask(this.#channel.ask("scroll-to-document-page", { pageNumber }));
  }

  zoomTo(zoom: DocumentZoom): void {
    this.#zoom = zoom;
    this.#toldZoom = undefined;
    this.#tell();
  }

  /** Zooms with the wheel, a step in each frame. */
  turnWheel(deltaY: number): void {
    this.#noteZooming();
    this.#turned += deltaY;
    this.#turnSoon();
  }

  readonly #turnSoon = oncePerFrame(() => {
    const factor = zoomByWheel(this.#shown.zoom, this.#turned);
    this.#turned = 0;
    this.#zoom = { mode: "manual", factor };
    this.#tell();
  });

  /** While a panel is dragged wider, each frame brings another size. */
  readonly #tellSoon = oncePerFrame(() => this.#tell());

  #take(document: PreviewDocumentState): void {
    this.#show({ document });
    this.#tellSoon();
  }

  /** Tells the page what it doesn't know. What it makes of that isn't asked for again: it may have limits of its own. */
  #tell(): void {
    const { document } = this.#shown;
    const zoom = effectiveZoom(this.#zoom, document, this.#place.width);
    this.#show({ zoom });
    if (!document || !this.#isSized) return;
    if (zoom !== this.#toldZoom) {
      this.#toldZoom = zoom;
      this.#noteZooming();
      // Of several steps only the last one's answer says how the document lies.
      void this.#ask(this.#channel.ask("set-document-zoom", { zoom }), () => this.#toldZoom === zoom);
    }
    const { inset } = this.#place;
    if (inset !== this.#toldInset) {
      this.#toldInset = inset;
      void this.#ask(this.#channel.ask("set-document-inset", { top: inset }));
    }
  }

  async #ask(answer: Promise<unknown>, isWanted = () => true): Promise<void> {
    try {
      const document = readDocumentState(await answer);
      if (document && isWanted()) this.#take(document);
    } catch {
      // The document stays as it is, which everybody sees.
    }
  }

  #noteZooming(): void {
    this.#show({ isZooming: true });
    clearTimeout(this.#restTimer);
    this.#restTimer = setTimeout(() => this.#show({ isZooming: false }), ZOOM_REST_MS);
  }

  #show(change: Partial<ShownDocument>): void {
    const before = this.#shown;
    const next = { ...before, ...change };
    if (
      next.document === before.document &&
      next.zoom === before.zoom &&
      next.isZooming === before.isZooming
    ) {
      return;
    }
    this.#shown = next;
    for (const listener of this.#listeners) listener();
  }
}
