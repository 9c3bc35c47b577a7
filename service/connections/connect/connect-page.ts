/*
 * Builds the small centred page, with a title, a sentence and perhaps one button, that the
 * connecting routes answer with when they don't redirect.
 */
import { html } from "hono/html";
import { pageDocument } from "../../look/document";

interface ConnectPage {
  readonly title: string;
  readonly text: string;
  readonly status?: number;
  readonly isDone?: boolean;
  readonly link?: { readonly label: string; readonly address: string };
}

/** What the browser shows where connecting stops: before a sign-in, at its end, or when it can't go on. */
export function connectPage({ title, text, status = 200, isDone = false, link }: ConnectPage): Response {
  const page = pageDocument({
    title: `${title} · Korvel`,
    styles: STYLES,
    body: html`
      <main class="connect">
        <img src="/korvel-mark.svg" alt="" width="32" height="32" />
        <h1>${isDone ? DONE : ""}${title}</h1>
        <p class="quiet">${text}</p>
        ${link ? html`<a class="button main" href="${link.address}">${link.label}</a>` : ""}
      </main>
    `,
  });
  // Body and headers come from `pageDocument` as a pair and are passed on together; only the
  // status is decided here.
  return new Response(page.body, { status, headers: page.headers });
}

/**
 * Made with `html`, because the page's template escapes plain strings and would show these tags as
 * text.
 */
const DONE = html`<svg class="done" viewBox="0 0 22 22" aria-hidden="true">
  <circle cx="11" cy="11" r="11" /><path d="m6.5 11.5 3 3 6-6.5" />
</svg>`;

/**
 * The mark's stroke and fill are inherited by both its shapes, so each takes back one: without
 * that the circle would get a white rim and the tick a filled area.
 */
const STYLES = `
.connect { width: min(420px, 100%); margin: 0 auto; padding: max(48px, 16vh) 20px 48px; display: grid; gap: 12px; justify-items: start; }
.connect > img { margin-bottom: 8px; }
.connect > h1 { display: flex; align-items: center; gap: 8px; overflow-wrap: anywhere; }
.connect > .quiet { margin-top: -4px; font-size: var(--text-base); }
.connect > .button { display: inline-flex; align-items: center; margin-top: 8px; text-decoration: none; }
[data-theme] .connect > .button { color: var(--color-primary-foreground); }
.done { flex: none; width: 22px; fill: var(--color-success); stroke: #fff; stroke-width: 2; stroke-linecap: round; stroke-linejoin: round; }
.done circle { stroke: none; }
.done path { fill: none; }
`;
