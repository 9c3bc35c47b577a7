import { oncePerFrame } from "@/client/core/ui/once-per-frame";
import { clampZoom, zoomByWheel } from "@/client/previews/frame/document-zoom";
import type {
  FrameDocumentSpot,
  FramePoint,
  FrameRect,
  PreviewDocumentState,
} from "@/shared/previews/frame-messages";
import { rectOf } from "./look-at-page";

const MARGIN_PX = 16;

type Told = "document-state" | "document-zoom-input";

/** The pages of a drawn document: where they lie, how large they are, and which one is read. */
export class DocumentPages {
  readonly #view: HTMLElement;
  readonly #sheets: HTMLElement;
  readonly #tell: (type: Told) => void;
  #zoom = 1;
  /** Of the widest page at zoom 1. Measured anew at each zoom it would differ a little, and whoever fits it never end. */
  #naturalWidth = 1;
  /** Until somebody chooses a zoom, pages are as wide as the frame. */
  #isFitting = true;
  #inset = 0;
  /** The page that was asked for counts as read, however much of others is in view, until the document is scrolled. */
  #turned: { readonly page: number; readonly top: number } | undefined;
  /** How far the wheel was turned since the last step, and where. */
  #wheel: { readonly turned: number; readonly at: FramePoint } | undefined;

  constructor(view: HTMLElement, sheets: HTMLElement, tell: (type: Told) => void) {
    this.#view = view;
    this.#sheets = sheets;
    this.#tell = tell;
  }

  start(): void {
    this.#naturalWidth = Math.max(1, ...this.#rects().map(({ width }) => width));
    this.#fit();
    addEventListener("scroll", () => this.#moveSoon(), { passive: true });
    addEventListener("resize", () => {
      this.#fit();
      this.#moveSoon();
    });
    addEventListener("wheel", (event) => this.#turnWheel(event), { passive: false });
    this.#tell("document-state");
  }

  state(): PreviewDocumentState {
    const pages = this.#rects().map((rect, index) => ({ pageNumber: index + 1, rect }));
    return {
      currentPage: this.#currentPage(),
      pageCount: Math.max(1, pages.length),
      naturalPageWidth: this.#naturalWidth,
      zoom: this.#zoom,
      pages,
    };
  }

  zoomTo(zoom: number): PreviewDocumentState {
    this.#isFitting = false;
    this.#setZoom(zoom, { x: innerWidth / 2, y: this.#inset + MARGIN_PX });
    return this.state();
  }

  /** So much of the top is covered by a header that floats over the frame. */
  keepFree(top: number): PreviewDocumentState {
    if (top >= 0 && top !== this.#inset) {
      const isAtStart = scrollY === 0;
      const moved = top - this.#inset;
      this.#inset = top;
      this.#view.style.paddingTop = `${MARGIN_PX + top}px`;
      if (!isAtStart) scrollBy(0, moved);
    }
    return this.state();
  }

  turnTo(pageNumber: number): PreviewDocumentState {
    const rects = this.#rects();
    const page = Math.min(Math.max(1, Math.round(pageNumber)), rects.length);
    const rect = rects[page - 1];
    if (rect) {
      scrollBy(0, rect.y - this.#inset - MARGIN_PX);
      this.#turned = { page, top: scrollY };
    }
    return this.state();
  }

  isOnPage(point: FramePoint): boolean {
    return this.#rects().some((rect) => contains(rect, point));
  }

  /** The page on which the middle of a region lies, and where it lies there at zoom 1. */
  spotOf(rect: FrameRect, point?: FramePoint): FrameDocumentSpot {
    const rects = this.#rects();
    const middle = point ?? { x: rect.x + rect.width / 2, y: rect.y + rect.height / 2 };
    const index = rects.findIndex((page) => contains(page, middle));
    const page = rects[index];
    if (!page) return {};
    const onPage = ({ x, y }: FramePoint) => ({
      x: (x - page.x) / this.#zoom,
      y: (y - page.y) / this.#zoom,
    });
    const size = ({ width, height }: FrameRect) => ({
      width: width / this.#zoom,
      height: height / this.#zoom,
    });
    return {
      documentPageNumber: index + 1,
      documentPageCount: rects.length,
      documentPageSize: size(page),
      ...(point && { documentPagePoint: onPage(point) }),
      documentPageRect: { ...onPage(rect), ...size(rect) },
    };
  }

  #rects(): FrameRect[] {
    return [...this.#sheets.children].filter((child) => child.localName === "section").map(rectOf);
  }

  #currentPage(): number {
    if (this.#turned && Math.abs(this.#turned.top - scrollY) < 1) return this.#turned.page;
    this.#turned = undefined;
    const rects = this.#rects();
    const isAtEnd = scrollY > 0 && scrollY + innerHeight >= document.documentElement.scrollHeight - 1;
    if (isAtEnd) return Math.max(1, rects.length);
    const middle = (this.#inset + innerHeight) / 2;
    return Math.max(1, rects.filter(({ y }) => y <= middle).length);
  }

  #fit(): void {
    if (!this.#isFitting) return;
    this.#setZoom((innerWidth - 2 * MARGIN_PX) / this.#naturalWidth, { x: 0, y: 0 });
  }

  /** What lies at the point stays there. */
  #setZoom(zoom: number, { x, y }: FramePoint): void {
    if (!(zoom > 0)) return;
    const before = rectOf(this.#sheets);
    this.#zoom = clampZoom(zoom);
    this.#sheets.style.zoom = String(this.#zoom);
    const after = rectOf(this.#sheets);
    if (!before.width || !before.height) return;
    // The margins stay as wide as they are.
    const onSheets = {
      x: Math.min(Math.max(x - before.x, 0), before.width),
      y: Math.min(Math.max(y - before.y, 0), before.height),
    };
    scrollBy(
      after.x - before.x + onSheets.x * (after.width / before.width - 1),
      after.y - before.y + onSheets.y * (after.height / before.height - 1),
    );
  }

  #turnWheel(event: WheelEvent): void {
    if (!event.ctrlKey) return;
    event.preventDefault();
    this.#isFitting = false;
    const turned = (this.#wheel?.turned ?? 0) + event.deltaY;
    this.#wheel = { turned, at: { x: event.clientX, y: event.clientY } };
    this.#moveSoon();
  }

  /** One step in each animation frame, however often the document is scrolled or zoomed. */
  readonly #moveSoon = oncePerFrame(() => {
    const wheel = this.#wheel;
    this.#wheel = undefined;
    if (wheel) this.#setZoom(zoomByWheel(this.#zoom, wheel.turned), wheel.at);
    this.#tell(wheel ? "document-zoom-input" : "document-state");
  });
}

function contains(rect: FrameRect, { x, y }: FramePoint): boolean {
  return x >= rect.x && y >= rect.y && x <= rect.x + rect.width && y <= rect.y + rect.height;
}
