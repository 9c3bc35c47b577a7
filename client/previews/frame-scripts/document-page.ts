// Draws a word-processor document in a preview frame, and lets the window around it turn its pages and zoom.
import { renderAsync } from "docx-preview";
import { answerWindow, tell } from "./answer-window";
import { captureRegion } from "./capture-region";
import { DocumentPages } from "./document-pages";
import { describeElement, elementAt, rectOf, viewportSize } from "./look-at-page";
import { stayOnPage } from "./stay-on-page";

const STYLES = `
html { background: #ecebe7; color-scheme: light; }
body { margin: 0; }
#pages { width: max-content; min-width: 100%; box-sizing: border-box; padding: 16px 8px; display: grid; justify-items: center; }
#sheets { display: grid; gap: 16px; justify-items: center; }
#sheets > section { background: #ffffff; box-shadow: 0 1px 3px rgb(0 0 0 / 20%); overflow: hidden; }
#pages > p { font: 14px system-ui, sans-serif; color: #5c6270; margin-top: 40vh; }
`;

/**
 * Taken now, because `currentScript` is null by the time any callback runs.
 */
const address = document.currentScript?.dataset.document ?? "";
const style = document.createElement("style");
style.textContent = STYLES;
document.head.append(style);
const view = document.createElement("main");
view.id = "pages";
const sheets = document.createElement("div");
sheets.id = "sheets";
// Only the outer element is attached here; the sheets stay out of the page until they are fully
// drawn.
document.body.append(view);

const pages = new DocumentPages(view, sheets, (type) => tell({ type, result: pages.state() }));
/**
 * Handlers that need finished pages chain on this promise, so a question asked early is answered
 * once drawing is done. If drawing fails, they reject too, and answerWindow sends the error back.
 */
const drawn = draw();
// This handles the failure for the reader only; `drawn` itself stays rejected for the handlers
// below.
drawn.catch(() => {
  const words = document.createElement("p");
  words.textContent = "Failed to load preview";
  view.replaceChildren(words);
});

stayOnPage();
answerWindow({
  "document-metrics": () => drawn.then(() => pages.state()),
  "set-document-zoom": ({ zoom }) => drawn.then(() => pages.zoomTo(zoom)),
  "set-document-inset": ({ top }) => drawn.then(() => pages.keepFree(top)),
  "scroll-to-document-page": ({ pageNumber }) => drawn.then(() => pages.turnTo(pageNumber)),
  "describe-hover-point": ({ point }) => {
    // With no element the answer holds just the point, as spreading undefined adds nothing.
    const element = pages.isOnPage(point) ? elementAt(point) : undefined;
    return { point, ...(element && { rect: rectOf(element) }) };
  },
  "describe-point": ({ point }) => {
    // With no element the spot is the bare point as an empty rectangle: x 40, y 90 becomes x 40, y
    // 90, width 0, height 0.
    const element = pages.isOnPage(point) ? elementAt(point) : undefined;
    return {
      viewportSize: viewportSize(),
      point,
      element: describeElement(element),
      ...pages.spotOf(element ? rectOf(element) : { ...point, width: 0, height: 0 }, point),
    };
  },
  "viewport-size": ({ rect }) => ({ viewportSize: viewportSize(), ...pages.spotOf(rect) }),
  "capture-region": ({ rect }) => captureRegion(rect),
  "scroll-by": ({ delta }) => scrollBy(delta.deltaX, delta.deltaY),
});

/**
 * The status is checked because `fetch` doesn't reject on an HTTP error. The pages are started
 * last, when the sheets are filled and attached.
 */
async function draw(): Promise<void> {
  const response = await fetch(address);
  if (!response.ok) throw new Error("The document can't be read");
  await renderAsync(await response.blob(), sheets, undefined, {
    inWrapper: false,
    ignoreLastRenderedPageBreak: false,
    // The page may load nothing but what stands in it.
    useBase64URL: true,
    renderAltChunks: false,
  });
  view.append(sheets);
  pages.start();
}
