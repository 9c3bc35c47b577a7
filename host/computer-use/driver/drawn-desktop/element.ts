import type { Rectangle } from "@/host/platform/window";

/** A part of a window, as a driver sees it: with a role, texts and what can be done with it. */
export interface Element {
  readonly role: "button" | "checkbox" | "text field" | "text area" | "row" | "text";
  /** Points from the window's top left corner. */
  readonly bounds: Rectangle;
  readonly id?: string;
  readonly label?: string;
  readonly value?: string;
  readonly help?: string;
  readonly isSelected?: boolean;
  /** What a click does. */
  readonly press?: () => void;
  /** Writes at the end of its text. */
  readonly type?: (text: string) => void;
  readonly eraseLast?: () => void;
  /** What the return key does in it, besides a new line. */
  readonly confirm?: () => void;
}

export function contains({ x, y, width, height }: Rectangle, point: { x: number; y: number }): boolean {
  return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
}
