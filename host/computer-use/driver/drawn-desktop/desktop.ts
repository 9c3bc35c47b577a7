import type { Rectangle } from "@/host/platform/window";
import type { DriverImage } from "../driver-connection";
import type { App } from "./apps/app";
import { notes } from "./apps/notes";
import { reminders } from "./apps/reminders";
import type { DesktopData } from "./desktop-data";
import { drawDesktop, drawWindow, SCREEN, svg } from "./draw";
import { contains, type Element } from "./element";
import { ToolRefusal } from "./tool-failures";
import type { NumberedElement } from "./window-text";

export const APPS: readonly App[] = [notes, reminders];

/** Pictures have more dots than the screen has points, as on a fine display. */
const DOTS_PER_POINT = 2;

interface Point {
  readonly x: number;
  readonly y: number;
}

/** The screen with its applications, and what a driver remembers of what it last showed of them. */
export class Desktop {
  readonly data: DesktopData;
  readonly #save: () => void;
  /** By window: the elements as they were last numbered. */
  readonly #numbered = new Map<number, readonly Element[]>();
  /** Dots of the last picture for each point, by window; the whole screen's stands under 0. */
  readonly #scales = new Map<number, number>();

  constructor(data: DesktopData, save: () => void) {
    this.data = data;
    this.#save = save;
  }

  openApps(): readonly App[] {
    return this.data.open.flatMap((name) => APPS.filter((app) => app.name === name));
  }

  bringForward(app: App): void {
    this.data.open = [...this.data.open.filter((name) => name !== app.name), app.name];
    this.#save();
  }

  /** Does something that changes the desktop, and keeps what became of it. */
  change(run: () => void): void {
    run();
    this.#save();
  }

  numberElements(app: App): readonly NumberedElement[] {
    const elements = app.elements(this.data);
    this.#numbered.set(app.windowId, elements);
    return elements.map((element, index) => ({ index: index + 1, element }));
  }

  /** The element that had this number in the last state of its window. It may do something else by now. */
  elementAt(app: App, index: number): Element {
    const elements = this.#numbered.get(app.windowId);
    if (!elements)
      throw new ToolRefusal("window_state_required", "Call get_window_state for this window first.");
    const element = elements[index - 1];
    if (!element) throw new ToolRefusal("element_not_found", `The window has no element ${index}.`);
    return element;
  }

  focusedElement(app: App): Element | undefined {
    return app.elements(this.data).find(({ id }) => id !== undefined && id === this.data.focused);
  }

  /** What a person would hit there: coordinates are those of the last picture. */
  elementUnder(point: Point, window?: App): { readonly app: App; readonly element?: Element } | undefined {
    const scale = this.#scales.get(window?.windowId ?? 0);
    if (scale === undefined) {
      throw new ToolRefusal("screenshot_required", "Take a screenshot first: coordinates are read off it.");
    }
    const origin = window?.bounds ?? SCREEN;
    const onScreen = { x: point.x / scale + origin.x, y: point.y / scale + origin.y };
    const app = window ?? this.openApps().findLast(({ bounds }) => contains(bounds, onScreen));
    if (!app) return undefined;
    const inWindow = { x: onScreen.x - app.bounds.x, y: onScreen.y - app.bounds.y };
    const element = app.elements(this.data).findLast(({ bounds }) => contains(bounds, inWindow));
    return { app, ...(element && { element }) };
  }

  /** Of one window, else of the screen. */
  async takePicture(maxDots: number | undefined, app?: App): Promise<DriverImage> {
    const area: Rectangle = app ? { ...SCREEN, width: app.bounds.width, height: app.bounds.height } : SCREEN;
    const longEdge = Math.max(area.width, area.height);
    const scale = Math.min(DOTS_PER_POINT, (maxDots ?? Number.POSITIVE_INFINITY) / longEdge);
    const drawing = app ? drawWindow(app, this.data) : drawDesktop(this.openApps(), this.data);
    // Late: most starts of a driver ask for no picture.
    const { default: sharp } = await import("sharp");
    // Drawn at the size that it is wanted in, so that small letters stay sharp.
    const picture = await sharp(Buffer.from(svg(area, drawing)), { density: 72 * scale })
      .png()
      .toBuffer();
    this.#scales.set(app?.windowId ?? 0, scale);
    return { mimeType: "image/png", dataBase64: picture.toString("base64") };
  }
}
