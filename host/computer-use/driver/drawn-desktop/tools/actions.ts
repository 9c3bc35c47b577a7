/*
 * Carries out the operations that change the drawn desktop: opening applications, clicking,
 * typing, keys and menus. They find their application with the lookups of ./tool, refuse with a
 * ToolRefusal what can't be done, and make their changes through Desktop. Clicks on a window end
 * in `press`, while text and keys go to the element that `focusedIn` finds, so something must have
 * been clicked before; type_text can do that click itself. It alone pauses midway, and therefore
 * alone heeds the abort signal.
 */
import { setTimeout } from "node:timers/promises";
import { z } from "zod";
import type { App } from "../apps/app";
import type { Desktop } from "../desktop";
import type { Element } from "../element";
import { Interruption, ToolRefusal } from "../tool-failures";
import { appNamed, appOf, elementIndex, pid, type ToolResult, tool, windowId, windowOf } from "./tool";

/** As a quick person types. Whoever stops a long text stops it midway. */
const KEY_MS = 8;
/** An application needs a moment until its window is there. */
const LAUNCH_MS = 300;

/**
 * For changes that are complete when the operation answers.
 */
const CONFIRMED = { effect: "confirmed" };

/** Operations that change something. */
export const actions = [
  tool({
    name: "launch_app",
    description: "Open an application, or bring it forward. Its window may take a moment to appear.",
    isReadOnly: false,
    input: z.object({ name: z.string().describe("As list_apps gives it, or its bundle id") }),
    run(args, desktop) {
      const app = appNamed(args.name);
      // Asked before anything changes, as it decides the answer too: an open application is
      // "confirmed" at once, while a closed one is "unverified", because its window comes 300 ms
      // after the answer.
      const isOpen = desktop.openApps().includes(app);
      // The other branch names globalThis because the imported setTimeout hides the global one and
      // takes no callback.
      if (isOpen) desktop.bringForward(app);
      else globalThis.setTimeout(() => desktop.bringForward(app), LAUNCH_MS);
      return {
        text: isOpen ? `${app.name} is in front.` : `${app.name} is opening.`,
        data: { pid: app.pid, windows: [], effect: isOpen ? "confirmed" : "unverified" },
      };
    },
  }),
  tool({
    name: "click",
    description:
      "Click an element of a window by its number, or a place by the coordinates of the last picture: of that window when one is given, else of the screen.",
    isReadOnly: false,
    input: z.object({
      pid: pid.optional(),
      window_id: windowId.optional(),
      element_index: elementIndex.optional(),
      x: z.number().optional(),
      y: z.number().optional(),
      action: z.enum(["press", "show_menu"]).optional(),
    }),
    run(args, desktop) {
      const { pid: processId, window_id: id, element_index: index, x, y } = args;
      // Only both numbers together name a window. With just one of them, x and y are taken as
      // places on the screen.
      const window =
        processId === undefined || id === undefined ? undefined : windowOf(processId, id, desktop);
      if (args.action === "show_menu") throw new ToolRefusal("no_menu", "There is no menu at this place.");
      if (index !== undefined) {
        if (!window) throw new ToolRefusal("invalid_arguments", "An element_index needs pid and window_id.");
        return press(window, desktop.elementAt(window, index), desktop);
      }
      // Compared with undefined, so that 0 counts as a coordinate.
      if (x === undefined || y === undefined) {
        throw new ToolRefusal("invalid_arguments", "Give an element_index, or x and y.");
      }
      const hit = desktop.elementUnder({ x, y }, window);
      return hit ? press(hit.app, hit.element, desktop) : { text: "Clicked the desktop.", data: CONFIRMED };
    },
  }),
  tool({
    name: "type_text",
    description: "Type into an element, or into the one that was clicked last.",
    isReadOnly: false,
    input: z.object({ pid, window_id: windowId, element_index: elementIndex.optional(), text: z.string() }),
    async run(args, desktop, signal) {
      const app = windowOf(args.pid, args.window_id, desktop);
      if (args.element_index !== undefined) {
        press(app, desktop.elementAt(app, args.element_index), desktop);
      }
      // Spreading splits by code points, so an emoji made of two UTF-16 units is typed whole and
      // counted once.
      const letters = [...args.text];
      for (const [index, letter] of letters.entries()) {
        // Before the first letter nothing has been typed; later a part of the text is already
        // there, hence "unknown". An abort during the pause after the last letter is no longer
        // noticed, and the text counts as typed.
        if (signal.aborted) throw new Interruption(index === 0 ? "not_started" : "unknown");
        // Looked up for each letter, since another request may move the focus during the pause. A
        // refusal midway leaves the earlier letters in place.
        const { type } = focusedIn(app, desktop);
        if (!type) throw new ToolRefusal("not_editable", "This element takes no text.");
        desktop.change(() => type(letter));
        await setTimeout(KEY_MS);
      }
      return { text: `Typed ${letters.length} characters.`, data: CONFIRMED };
    },
  }),
  tool({
    name: "press_key",
    description: "Press a key in the element that was clicked last.",
    isReadOnly: false,
    input: z.object({ pid, key: z.enum(["return", "backspace"]) }),
    run(args, desktop) {
      const { confirm, type, eraseLast } = focusedIn(appOf(args.pid, desktop), desktop);
      // Return prefers what the element confirms; without that it types a line break, provided the
      // element takes text. An element with none of these is refused.
      const run = args.key === "backspace" ? eraseLast : (confirm ?? (type && (() => type("\n"))));
      if (!run) throw new ToolRefusal("not_editable", "This element takes no keys.");
      desktop.change(run);
      return { text: `Pressed ${args.key}.`, data: CONFIRMED };
    },
  }),
  tool({
    name: "invoke_menu",
    description: "Choose an item of an application's menu bar by the names that lead to it.",
    isReadOnly: false,
    input: z.object({ pid, path: z.array(z.string()).length(2) }),
    run(args, desktop) {
      const app = appOf(args.pid, desktop);
      // The schema demands exactly two names; the defaults are there for the type checker.
      const [menu = "", item = ""] = args.path;
      // A map holds just the menu's own items, so a name like "constructor" finds nothing
      // inherited. An unknown menu gives an empty map and ends in the same refusal as an unknown
      // item.
      const run = new Map(Object.entries(app.menus(desktop.data)[menu] ?? {})).get(item);
      if (!run) throw new ToolRefusal("menu_item_not_found", `${app.name} has no "${menu} › ${item}".`);
      // Comes after the lookup, so that a refused path leaves the windows in their order.
      desktop.bringForward(app);
      desktop.change(run);
      return { text: `Chose ${menu} › ${item}.`, data: CONFIRMED };
    },
  }),
];

/**
 * Clicking brings the window forward even where there is nothing to press. The answer names what
 * was hit: a button labelled "New Note" in Notes gives `Clicked the button "New Note" of Notes.`,
 * and no element at all gives "window".
 */
function press(app: App, element: Element | undefined, desktop: Desktop): ToolResult {
  desktop.bringForward(app);
  if (element?.press) desktop.change(element.press);
  const name = element ? `${element.role}${element.label ? ` "${element.label}"` : ""}` : "window";
  return { text: `Clicked the ${name} of ${app.name}.`, data: CONFIRMED };
}

/**
 * Turns a missing focus into a refusal that says what to click, so callers always get an element.
 */
function focusedIn(app: App, desktop: Desktop): Element {
  const element = desktop.focusedElement(app);
  if (!element) throw new ToolRefusal("no_focus", `Click a text field of ${app.name} first.`);
  return element;
}
