/*
 * Draws the desktop as SVG text, either the whole screen or a single window, from the
 * applications' elements and the data behind them. Each window is drawn from its own corner;
 * drawDesktop moves it to its place on the screen. Later shapes cover earlier ones, so the order
 * of the pieces is the order of depth. The fragments only become a picture once svg wraps them,
 * with all sizes in points.
 */
import type { Rectangle } from "@/host/platform/window";
import type { App } from "./apps/app";
import type { DesktopData } from "./desktop-data";
import type { Element } from "./element";

/** Points of the one screen. */
export const SCREEN: Rectangle = { x: 0, y: 0, width: 1280, height: 800 };
/**
 * The bar is drawn after the windows, so it covers one that reaches under it.
 */
const MENU_BAR_PX = 26;
const TEXT_PX = 13;
/**
 * From one baseline to the next.
 */
const LINE_PX = 19;
/** Of a usual letter at that size. Wide ones may run over the edge, which cuts them. */
const LETTER_PX = 7.2;

/** The whole screen, the foremost application last. */
export function drawDesktop(apps: readonly App[], data: DesktopData): string {
  const front = apps.at(-1);
  // The front application's name comes first and bold, then its menus, 84 points apart: with Notes
  // in front, "Notes" at 20 and "File" at 104. With nothing open, "Finder" stands alone.
  const menus = front ? [front.name, ...Object.keys(front.menus(data))] : ["Finder"];
  return [
    `<rect width="100%" height="100%" fill="#6f8fa8"/>`,
    `<circle cx="1080" cy="720" r="520" fill="#7f9db4"/>`,
    `<circle cx="1180" cy="800" r="330" fill="#93aec2"/>`,
    ...apps.map((app) => {
      const { x, y } = app.bounds;
      return `<g transform="translate(${x} ${y})">${drawWindow(app, data)}</g>`;
    }),
    `<rect width="100%" height="${MENU_BAR_PX}" fill="#f4f5f6"/>`,
    ...menus.map((menu, index) => drawText(menu, { x: 20 + index * 84, y: 18 }, index === 0 ? "bold" : "")),
  ].join("");
}

/** One window, from its own top left corner. */
export function drawWindow(app: App, data: DesktopData): string {
  // The title bar takes the top 34 points. Elements without an id never look focused, because the
  // focused name is always a string.
  const { width, height } = app.bounds;
  return [
    `<rect width="${width}" height="${height}" rx="10" fill="#fdfdfc" stroke="#00000040"/>`,
    `<path d="M0 34H${width}" stroke="#00000018"/>`,
    ...["#ec6a5e", "#f4bf4f", "#61c554"].map(
      (color, index) => `<circle cx="${18 + index * 20}" cy="17" r="6" fill="${color}"/>`,
    ),
    drawText(app.name, { x: 88, y: 22 }, "bold"),
    ...app.elements(data).map((element) => drawElement(element, element.id === data.focused)),
  ].join("");
}

/** A picture of a part of the screen, in points. */
export function svg({ x, y, width, height }: Rectangle, drawing: string): string {
  // The view box keeps drawing coordinates in points, whatever number of dots the picture is later
  // rendered with.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${x} ${y} ${width} ${height}" font-family="sans-serif" font-size="${TEXT_PX}" fill="#1d2126">${drawing}</svg>`;
}

function drawElement(element: Element, isFocused: boolean): string {
  const { role, bounds, label = "", value = "", isSelected } = element;
  const { x, y, width, height } = bounds;
  const box = (fill: string, stroke = "none") =>
    `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="6" fill="${fill}" stroke="${stroke}"/>`;
  // SVG places text by its baseline, so 5 points below the centre make it look centred: a button
  // at 44 with a height of 26 gets 62.
  const middle = y + height / 2 + 5;
  switch (role) {
    case "button":
      return box("#eceef0", "#00000022") + drawText(label, { x: x + 12, y: middle });
    case "row":
      return box(isSelected ? "#d9e6f2" : "none") + drawText(label, { x: x + 12, y: middle });
    case "checkbox":
      return [
        `<circle cx="${x + 11}" cy="${y + height / 2}" r="8" fill="${isSelected ? "#3b78b0" : "#fff"}" stroke="#3b78b0"/>`,
        drawText(label, { x: x + 30, y: middle }),
      ].join("");
    case "text field":
      return (
        box("#fff", isFocused ? "#3b78b0" : "#00000033") +
        (value
          ? drawText(value, { x: x + 10, y: middle })
          : drawText(label, { x: x + 10, y: middle }, "quiet"))
      );
    // Text that doesn't fit is cut off at the bottom. An area of 416 by 380 holds 55 letters a
    // line, from 396 / 7.2, and 19 lines, from 368 / 19.
    case "text area":
      return (
        box("#fff", isFocused ? "#3b78b0" : "#00000014") +
        wrap(value, Math.floor((width - 20) / LETTER_PX))
          .slice(0, Math.floor((height - 12) / LINE_PX))
          .map((line, index) => drawText(line, { x: x + 10, y: y + 20 + index * LINE_PX }))
          .join("")
      );
    case "text":
      return drawText(label, { x, y: middle });
  }
}

/**
 * Breaks at spaces and keeps the text's own line breaks, empty lines included. With 14 letters,
 * "Bread, lemons, coffee" becomes "Bread, lemons," and "coffee".
 */
function wrap(text: string, letters: number): readonly string[] {
  return text.split("\n").flatMap((line) => {
    const lines = [""];
    for (const word of line.split(" ")) {
      const longer = `${lines.at(-1)}${lines.at(-1) ? " " : ""}${word}`;
      // An empty line takes any word, so one longer than the limit stays whole instead of leaving
      // a blank line before it.
      if (longer.length <= letters || !lines.at(-1)) lines[lines.length - 1] = longer;
      else lines.push(word);
    }
    return lines;
  });
}

function drawText(
  text: string,
  { x, y }: { x: number; y: number },
  look: "" | "bold" | "quiet" = "",
): string {
  // Each attribute brings its own leading space, so a plain look leaves no gap in the tag.
  const attributes = { "": "", bold: ` font-weight="bold"`, quiet: ` fill="#7a828a"` }[look];
  return `<text x="${x}" y="${y}"${attributes}>${escapeXml(text)}</text>`;
}

/**
 * Quotation marks are absent because escaped text only goes between tags, not into attributes.
 */
const ESCAPES: Readonly<Record<string, string>> = { "&": "&amp;", "<": "&lt;", ">": "&gt;" };

/**
 * Control characters turn into spaces first. The escaping is a single pass, so the "&" of a new
 * "&lt;" isn't escaped again.
 */
function escapeXml(text: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: XML can't hold them, escaped or not.
  return text.replace(/[\x00-\x1f]/g, " ").replace(/[&<>]/g, (character) => ESCAPES[character] ?? "");
}
