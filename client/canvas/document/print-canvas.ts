import { appBridge } from "@/client/core/bridge/app-bridge";
import { currentContentEditors } from "@/client/editor/canvas-editor/current-editors";
import { buildPrintDocument } from "./print-document";

/** Between the last picture and the dialog, and between the dialog and the end of the frame. */
const SETTLE_MS = 100;

const FRAME_STYLE =
  "position: fixed; right: 0; bottom: 0; width: 0; height: 0; border: 0; visibility: hidden";

/** Prints the text of a canvas that is open, as it stands in the editor. */
export function printCanvas(canvasId: string, title: string): void {
  const editor = currentContentEditors.get(canvasId);
  if (!editor || editor.isDestroyed) {
    appBridge.logger.warn("No content editor found for canvas", { canvasId });
    return;
  }
  const frame = document.createElement("iframe");
  // The text is other people's: in there it can be seen and printed, but nothing of it runs.
  frame.sandbox.add("allow-same-origin", "allow-modals");
  frame.style.cssText = FRAME_STYLE;
  frame.setAttribute("aria-hidden", "true");
  frame.tabIndex = -1;
  document.body.append(frame);

  const page = frame.contentDocument;
  if (!page) {
    appBridge.logger.error("Failed to access iframe document", { canvasId });
    frame.remove();
    return;
  }
  page.open();
  page.write(buildPrintDocument(title || "Untitled", editor.getHTML()));
  page.close();
  // On paper nobody can open a toggle.
  for (const toggle of page.querySelectorAll("details")) toggle.open = true;
  void printWhenReady(frame, page);
}

async function printWhenReady(frame: HTMLIFrameElement, page: Document): Promise<void> {
  try {
    await Promise.all([...page.images].map(isFinished));
    await pause(SETTLE_MS);
    frame.contentWindow?.focus();
    frame.contentWindow?.print();
    await pause(SETTLE_MS);
  } catch (error) {
    appBridge.logger.error("Failed to print a canvas", { error });
  } finally {
    frame.remove();
  }
}

/** A picture that can't be loaded doesn't hold up the others. */
function isFinished(image: HTMLImageElement): Promise<void> {
  if (image.complete) return Promise.resolve();
  return new Promise((resolve) => {
    image.addEventListener("load", () => resolve(), { once: true });
    image.addEventListener("error", () => resolve(), { once: true });
  });
}

function pause(duration: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, duration));
}
