/*
 * Builds the control's page as one self-contained data URL, and the script text that redraws it.
 * The host loads `CONTROL_PAGE` and then runs `updateScript` for each new state; the page answers
 * whether it has a picture. The other way, the page has only a link to `STOP_ADDRESS`, which the
 * host catches as a navigation and cancels. An update works only once the page's own script has
 * run, because that defines the function being called.
 */
import type { ComputerUseActivity } from "@/shared/bridge/payloads/computer-use";

/** What the page draws. */
export interface ControlPageState {
  readonly phase: ComputerUseActivity["phase"];
  /**
   * Null leaves the page's picture as it is and makes the update answer false.
   */
  readonly previewUrl: string | null;
  readonly stopInFlight: boolean;
}

/** Where the stop button leads. Nobody ever goes there: no such host can exist. */
export const STOP_ADDRESS = "https://stop-computer-use.invalid/";

/** Draws the state. True once there is something to see. Runs in the page. */
export function updateScript(state: ControlPageState): string {
  // The JSON text doubles as a script literal, so quotes inside a value can't end the call early.
  // The function name must match the one that `SCRIPT` defines.
  return `korvelComputerUseUpdate(${JSON.stringify(state)})`;
}

/**
 * The whole panel drags the window, so the button must opt out with `no-drag` to receive clicks.
 */
const STYLE = `
  :root { color-scheme: dark; user-select: none; -webkit-user-select: none; }
  body { margin: 0; height: 100vh; background: transparent; }
  #panel { position: relative; height: 100%; box-sizing: border-box; overflow: hidden; border: 1px solid #403f3b;
    border-radius: 12px; background: #171716; -webkit-app-region: drag; }
  img { display: block; width: 100%; height: 100%; object-fit: contain; pointer-events: none; }
  img:not([src]) { visibility: hidden; }
  #stop { position: absolute; top: 8px; right: 8px; display: grid; place-items: center; width: 28px; height: 28px;
    border-radius: 8px; background: #cb4238; box-shadow: 0 1px 4px #00000080; -webkit-app-region: no-drag; }
  #stop::before { content: ""; width: 10px; height: 10px; border-radius: 2px; background: #fff; }
  #stop:hover { background: #b3372e; }
  #stop:focus-visible { outline: 2px solid #fff; outline-offset: 2px; }
  [data-phase="stop_failed"] #stop { background: #d99a3a; }
  [data-phase="stop_failed"] #stop::before { background: #171716; }
  #stop[aria-disabled="true"] { background: #403f3b; cursor: default; }
  #stop[aria-disabled="true"]::before { background: #9c9990; }
`;

/**
 * `aria-disabled` doesn't stop a link by itself, so the click handler cancels the navigation.
 * Space doesn't activate links either, so it is turned into one click, however long the key is
 * held. With phase `stop_failed` and `stopInFlight` true, `isStopping` wins and the label is
 * "Stopping Computer Use".
 */
const SCRIPT = `
  const panel = document.getElementById("panel");
  const preview = document.getElementById("preview");
  const stop = document.getElementById("stop");
  stop.addEventListener("click", (event) => {
    if (stop.getAttribute("aria-disabled") === "true") event.preventDefault();
  });
  stop.addEventListener("keydown", (event) => {
    if (event.key !== " ") return;
    event.preventDefault();
    if (!event.repeat) stop.click();
  });
  globalThis.korvelComputerUseUpdate = async ({ phase, previewUrl, stopInFlight }) => {
    const isStopping = phase === "stopping" || stopInFlight;
    const hasFailed = phase === "stop_failed" && !isStopping;
    const label = isStopping
      ? "Stopping Computer Use"
      : hasFailed ? "Stop failed. Try again" : "Stop Computer Use";
    panel.dataset.phase = phase;
    stop.title = label;
    stop.setAttribute("aria-label", label);
    stop.setAttribute("aria-disabled", String(isStopping));
    if (!previewUrl) return false;
    if (preview.getAttribute("src") !== previewUrl) preview.src = previewUrl;
    // A hidden page may never say that it has decoded a picture. Its first paint waits for that instead.
    if (!preview.complete) {
      await new Promise((resolve, reject) => {
        preview.addEventListener("load", resolve, { once: true });
        preview.addEventListener("error", reject, { once: true });
      });
    }
    return true;
  };
`;

/**
 * Style and script must stay inline and pictures must be data URLs: anything fetched from
 * elsewhere is blocked.
 */
const POLICY = "default-src 'none'; style-src 'unsafe-inline'; script-src 'unsafe-inline'; img-src data:";

/**
 * The script stands last because it looks the elements up by id as soon as it runs.
 */
const PAGE = `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="${POLICY}">
<title>Computer Use</title>
<style>${STYLE}</style>
<div id="panel">
  <img id="preview" alt="Latest computer view" decoding="sync" draggable="false">
  <a id="stop" role="button" draggable="false" href="${STOP_ADDRESS}" title="Stop Computer Use" aria-label="Stop Computer Use"></a>
</div>
<script>${SCRIPT}</script>
</html>`;

/**
 * Encoding is essential: the first raw `#`, as in `#panel`, would begin the URL's fragment and cut
 * the page off there.
 */
export const CONTROL_PAGE = `data:text/html;charset=utf-8,${encodeURIComponent(PAGE)}`;
