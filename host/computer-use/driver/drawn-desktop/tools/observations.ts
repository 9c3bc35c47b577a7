/*
 * Answers questions about the drawn desktop: which applications and windows there are, what a
 * window contains, how the screen looks. The lists supply the pid and window_id that the other
 * operations ask for, and get_window_state supplies the element numbers for clicking and typing.
 * Each answer pairs a short text with structured data, and pictures come from Desktop. Windows are
 * described by `describeWindow` and searched through `textOf`, so a query and verify_state match
 * alike.
 */
import { writeFile } from "node:fs/promises";
import { z } from "zod";
import type { App } from "../apps/app";
import { APPS } from "../desktop";
import { SCREEN } from "../draw";
import { windowTree } from "../window-text";
import { pid, tool, windowId, windowOf } from "./tool";

/**
 * Holds when the caller gives no max_elements, which may also be higher.
 */
const MOST_ELEMENTS = 500;

/**
 * Shared by both kinds of picture; an edge under 16 is refused as an invalid argument.
 */
const dots = z.number().int().min(16).optional();

/** Operations that only look. */
export const observations = [
  tool({
    name: "list_apps",
    description: "List the installed applications, and which of them are open.",
    isReadOnly: true,
    input: z.object({}),
    run(_args, desktop) {
      // Serves as the test for each application below: a closed one is listed with a null pid, as
      // there is no process to address.
      const open = desktop.openApps();
      const apps = APPS.map((app) => ({
        name: app.name,
        bundle_id: app.bundleId,
        pid: open.includes(app) ? app.pid : null,
      }));
      const lines = apps.map((app) => `- ${app.name}${app.pid === null ? "" : ` (open, pid ${app.pid})`}`);
      return { text: lines.join("\n"), data: { apps } };
    },
  }),
  tool({
    name: "list_windows",
    description: "List the open windows, the foremost last; of one application when its process is given.",
    isReadOnly: true,
    input: z.object({ pid: pid.optional() }),
    run(args, desktop) {
      // A pid that no open application has gives "No windows." instead of the refusal that
      // `windowOf` would throw.
      const apps = desktop.openApps().filter((app) => args.pid === undefined || app.pid === args.pid);
      const lines = apps.map((app) => `- "${app.name}" (pid ${app.pid}, window_id ${app.windowId})`);
      return { text: lines.join("\n") || "No windows.", data: { windows: apps.map(describeWindow) } };
    },
  }),
  tool({
    name: "get_window_state",
    description:
      "Read a window: its elements with the numbers that actions take, and a picture. A query leaves only the elements that contain its text.",
    isReadOnly: true,
    input: z.object({
      pid,
      window_id: windowId,
      query: z.string().optional(),
      max_elements: z.number().int().min(1).optional(),
      include_screenshot: z.boolean().optional(),
      max_dimension: dots.describe("The longest edge of the picture"),
      screenshot_out_file: z.string().optional().describe("Write the picture to this new file"),
    }),
    async run(args, desktop) {
      const app = windowOf(args.pid, args.window_id, desktop);
      // Numbers are given to the whole window before the query filters it. An element therefore
      // keeps its number in a shortened list, and an action finds the same one by it.
      const numbered = desktop.numberElements(app);
      const query = args.query?.toLowerCase();
      // Filters first and cuts afterwards, so the limit counts matches. With 12 elements, 3
      // matches and a limit of 2, the text says "2 of 12 elements".
      const elements = numbered
        .filter(({ element }) => query === undefined || textOf(element).includes(query))
        .slice(0, args.max_elements ?? MOST_ELEMENTS);
      const { max_dimension: maxDots, screenshot_out_file: file } = args;
      // Naming a file asks for the picture even when include_screenshot is false; leaving both out
      // asks for it too.
      const isWanted = file !== undefined || args.include_screenshot !== false;
      const picture = isWanted ? await desktop.takePicture(maxDots, app) : undefined;
      // Never over a file that exists.
      if (picture && file) await writeFile(file, picture.dataBase64, { encoding: "base64", flag: "wx" });
      // A picture written to a file isn't sent as well: the answer then carries its path in
      // screenshot_file_path.
      return {
        text: `${app.name}, pid ${app.pid}, window_id ${app.windowId}: ${elements.length} of ${numbered.length} elements`,
        images: picture && !file ? [picture] : [],
        data: {
          ...describeWindow(app),
          elements: elements.map(({ index, element: { role, label, value, bounds } }) => ({
            element_index: index,
            role,
            label,
            value,
            bounds,
          })),
          tree_markdown: windowTree(app, desktop.data, elements),
          ...(file && { screenshot_file_path: file }),
        },
      };
    },
  }),
  tool({
    name: "get_desktop_state",
    description: "Take a picture of the whole screen. Coordinates for click can be read off it.",
    isReadOnly: true,
    input: z.object({ max_image_dimension: dots.describe("The longest edge of the picture") }),
    async run(args, desktop) {
      // Without an application the picture shows the whole screen, and click reads its coordinates
      // that way when no window is given.
      const picture = await desktop.takePicture(args.max_image_dimension);
      return {
        text: `The screen, with ${desktop.openApps().length} windows`,
        images: [picture],
        data: { screen: { width: SCREEN.width, height: SCREEN.height } },
      };
    },
  }),
  tool({
    name: "verify_state",
    description: "Tell whether a window shows a text.",
    isReadOnly: true,
    input: z.object({ pid, window_id: windowId, text: z.string().min(1) }),
    run(args, desktop) {
      const app = windowOf(args.pid, args.window_id, desktop);
      const wanted = args.text.toLowerCase();
      // Takes the elements straight from the application without numbering them, since the answer
      // mentions no numbers. Both sides are in lower case, so "BREAD" finds "Bread, lemons".
      const found = app.elements(desktop.data).some((element) => textOf(element).includes(wanted));
      return { text: found ? "The window shows it." : "The window doesn't show it.", data: { found } };
    },
  }),
];

/**
 * An application has a single window here, which bears its name; that is why one App is enough to
 * describe it.
 */
export function describeWindow(app: App) {
  return {
    pid: app.pid,
    window_id: app.windowId,
    app_name: app.name,
    title: app.name,
    is_on_screen: true,
    bounds: app.bounds,
  };
}

/**
 * The line break keeps label and value apart: "New" and "Note" don't match "newnote". Id and help
 * aren't searched.
 */
function textOf({ label = "", value = "" }: ReturnType<App["elements"]>[number]): string {
  return `${label}\n${value}`.toLowerCase();
}
