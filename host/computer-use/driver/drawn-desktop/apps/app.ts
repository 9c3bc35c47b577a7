import type { Rectangle } from "@/host/platform/window";
import type { DesktopData } from "../desktop-data";
import type { Element } from "../element";

/** An application of the drawn desktop. It has one window. */
export interface App {
  readonly name: string;
  readonly bundleId: string;
  readonly pid: number;
  readonly windowId: number;
  /** Points on the screen. */
  readonly bounds: Rectangle;
  menus(data: DesktopData): Readonly<Record<string, Readonly<Record<string, () => void>>>>;
  elements(data: DesktopData): readonly Element[];
}
