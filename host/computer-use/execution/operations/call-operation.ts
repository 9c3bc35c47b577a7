import { randomUUID } from "node:crypto";
import { rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { ComputerUseResult } from "@/api/types";
import type {
  DriverAnswer,
  DriverConnection,
  JsonObject,
} from "@/host/computer-use/driver/driver-connection";
import { compactAccessibilityTree } from "@/host/computer-use/overlay/compact-accessibility-tree";
import { asSeenOnDesktop } from "../results/seen-on-desktop";
import { readStructured, shapeComputerUseResult } from "../results/shape-computer-use-result";
import { noteDesktopScreenshot } from "./desktop-coordinates";
import { limitDimension } from "./screenshot-dimension";

/** Pictures are large: a window's state comes without one unless it is asked for. */
const WINDOW_STATE_DEFAULTS = { max_elements: 300, include_screenshot: false };

/** Has the driver carry out one operation, and words its answer for the assistant. Rejects when the driver does. */
export async function callOperation(
  driver: DriverConnection,
  name: string,
  args: JsonObject,
  signal: AbortSignal,
): Promise<ComputerUseResult> {
  if (name === "get_window_state") return readWindow(driver, args, signal);
  const isDesktop = name === "get_desktop_state";
  const limited = isDesktop
    ? { ...args, max_image_dimension: limitDimension(args.max_image_dimension) }
    : args;
  const answer = await driver.callTool(name, limited, signal);
  const result = await shapeComputerUseResult(driver.isReadOnly(name) ? asSeenOnDesktop(answer) : answer);
  if (isDesktop && !result.is_error) noteDesktopScreenshot(driver);
  return result;
}

async function readWindow(
  driver: DriverConnection,
  requested: JsonObject,
  signal: AbortSignal,
): Promise<ComputerUseResult> {
  // A file that the request names would be overwritten with a picture.
  const { screenshot_out_file: _, ...args } = requested;
  const limited = {
    ...WINDOW_STATE_DEFAULTS,
    ...args,
    max_dimension: limitDimension(args.max_dimension),
  };
  const answer =
    limited.include_screenshot === false
      ? await callWithPictureFile(driver, limited, signal)
      : await driver.callTool("get_window_state", limited, signal);
  return shapeWindowState(answer, { collapseMenuBar: requested.query === undefined });
}

/** The driver takes a picture even of a window whose state is wanted as text, and leaves it in a file. */
async function callWithPictureFile(
  driver: DriverConnection,
  args: JsonObject,
  signal: AbortSignal,
): Promise<DriverAnswer> {
  const file = join(tmpdir(), `korvel-computer-use-${randomUUID()}.png`);
  try {
    return await driver.callTool("get_window_state", { ...args, screenshot_out_file: file }, signal);
  } finally {
    // What can't be removed now, the system clears away with its other temporary files.
    await rm(file, { force: true }).catch(() => {});
  }
}

function shapeWindowState(
  answer: DriverAnswer,
  compacting: { readonly collapseMenuBar: boolean },
): Promise<ComputerUseResult> {
  const shape = (text: string, structured: JsonObject | null) => {
    const compacted = compactAccessibilityTree(text, compacting);
    return shapeComputerUseResult(asSeenOnDesktop({ ...answer, text: compacted }), structured);
  };
  const state = readStructured(answer);
  if (!state) return shape(answer.text, null);
  const { elements: _, tree_markdown: tree, screenshot_file_path: __, ...rest } = state;
  const isTreeMissing = typeof tree === "string" && tree.trim() !== "" && !answer.text.includes(tree.trim());
  return shape(isTreeMissing ? `${answer.text}\n\n${tree}` : answer.text, rest);
}
