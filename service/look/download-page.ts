/*
 * Fills the shared page frame with a command for the terminal that already contains this service's
 * own address, so it can be copied as it stands.
 */
import { html } from "hono/html";
import type { ServiceContext } from "../context";
import { pageDocument } from "./document";

/** Says how the desktop client starts, which comes with the service and isn't downloaded. */
export function downloadPage({ address }: ServiceContext): Response {
  return pageDocument({
    title: "Korvel for desktop",
    styles: STYLES,
    body: html`
      <main class="download">
        <img src="/korvel-mark.svg" alt="" width="32" height="32" />
        <h1>Korvel for desktop</h1>
        <p>
          The desktop client is on this computer already: it came with Korvel. Open a terminal in Korvel's folder and
          enter
        </p>
        <pre class="sheet" tabindex="0"><code>npm run desktop -- --service ${address}</code></pre>
        <p class="quiet">It needs Chromium. Korvel goes on running here meanwhile.</p>
        <p><a href="/home">Back to Korvel</a></p>
      </main>
    `,
  });
}

/**
 * One click selects the whole command through user-select, and a long one scrolls within its box.
 * The space above is 12% of the window's height but at least 48px: 96px in a window 800px high.
 */
const STYLES = `
.download { width: min(520px, 100%); margin: 0 auto; padding: max(48px, 12vh) 20px 48px; display: grid; gap: 12px; }
.download > img { margin-bottom: 8px; }
.download > pre { margin: 0; padding: 12px 16px; overflow-x: auto; user-select: all; }
`;
