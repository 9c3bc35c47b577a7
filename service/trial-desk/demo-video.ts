/*
 * Serves a page that shows the lines of a short meeting one after another, timed by CSS animations
 * alone. Its script answers only the window that embeds it: every message from there makes its
 * sender the listener, who hears the current state at once and hears again when the bar at the
 * bottom has run through. That bar is the only sign of the end, so its duration has to cover all
 * lines.
 */
import { html, raw } from "hono/html";

/**
 * Line n starts after n times this span; six lines make 24 seconds, which is also how long the bar
 * takes.
 */
const LINE_MS = 4_000;

/** What is said in the demo meeting. */
const LINES = [
  ["Mila", "Thanks for coming. We have two minutes, and one question: when does the beta open?"],
  ["Ben", "The importer is done. What is missing is the page that tells people what it takes over."],
  ["Mila", "Who can write it?"],
  ["Ana", "I can, until Thursday. Ben, would you read it before it goes out?"],
  ["Ben", "Gladly. Then nothing speaks against Monday."],
  ["Mila", "Monday it is. Ana writes the page, Ben reads it, and I tell the first ten teams."],
] as const;

/**
 * `speak` names no start or end, so both fall back to the paragraph's opacity of 0: a line fades
 * in during the first 320 ms and out during the last 320 ms. All lines share one place, and `both`
 * keeps them hidden before and after their turn.
 */
const STYLES = `
body { margin: 0; height: 100vh; display: grid; place-items: center; background: #16161d; color: #fff; font: 500 min(4vw, 26px)/1.45 system-ui, sans-serif; }
p { position: absolute; max-width: 75%; margin: 0; opacity: 0; text-align: center; animation: speak ${LINE_MS}ms both; }
b { display: block; margin-bottom: .4em; color: #a8a4f0; font-size: .7em; }
hr { position: fixed; inset: auto 0 0; height: 4px; margin: 0; border: 0; background: #a8a4f0; transform-origin: left; animation: pass ${LINES.length * LINE_MS}ms linear both; }
@keyframes speak { 8%, 92% { opacity: 1; } }
@keyframes pass { from { transform: scaleX(0); } }
`;

/** Speaks as the players of video sites do: to whoever said that they listen. */
const SCRIPT = `
let hasEnded = false;
let listener;
const tell = () =>
  listener?.source.postMessage(JSON.stringify({ event: "onStateChange", info: hasEnded ? 0 : 1 }), listener.origin);
addEventListener("message", (event) => {
  if (event.source !== parent) return;
  listener = event;
  tell();
});
document.querySelector("hr").addEventListener("animationend", () => {
  hasEnded = true;
  tell();
});
`;

/** Stands in for the video site, whichever video is asked for. */
export function demoVideoPage(): Response {
  // Styles and script go in raw, since escaped quotes would break the script; names and lines are
  // escaped by `html`.
  const page = html`<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8" />
    <title>Demo meeting</title>
    <style>${raw(STYLES)}</style>
  </head>
  <body>
    ${LINES.map(([name, line], index) => html`<p style="animation-delay: ${index * LINE_MS}ms"><b>${name}</b>${line}</p>`)}
    <hr />
    <script>${raw(SCRIPT)}</script>
  </body>
</html>`;
  return new Response(String(page), { headers: { "content-type": "text/html; charset=utf-8" } });
}
