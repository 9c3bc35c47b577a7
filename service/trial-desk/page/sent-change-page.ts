/*
 * Answers with a page about one sent change: its title, where and by whom it was sent, and the
 * action itself as indented JSON. The links in sent-section.ts lead here, and `titleOf` and
 * `describeSending` serve both places, so the list and the page describe a change in the same
 * words.
 */
import { html } from "hono/html";
import { titleOf } from "../../action-items/new-item";
import type { ServiceContext } from "../../context";
import { pageDocument } from "../../look/document";
import { sentChanges } from "../../records/sent-changes";
import { describeSending } from "./sent-section";
import { TRIAL_DESK_STYLES } from "./trial-desk-look";

/** Stands in for the page of what was made or changed in an outside system. */
export function sentChangePage({ store }: ServiceContext, id: string): Response {
  const change = sentChanges(store).get(id);
  // Everything below needs the record, so an unknown ID is answered here, with plain text and
  // status 404.
  if (!change) return new Response("Nothing was sent under this address", { status: 404 });
  const title = titleOf(change.action);
  // The `html` helper escapes the strings put into it, so markup inside an action appears as text
  // in the JSON.
  return pageDocument({
    title: `${title} · ${change.system}`,
    styles: TRIAL_DESK_STYLES,
    body: html`
      <main class="desk">
        <header>
          <h1>${title}</h1>
          <a href="/trial-desk">Trial desk</a>
        </header>
        <p class="quiet">${describeSending(store, change)}</p>
        <section class="sheet" aria-label="What would have been sent">
          <pre class="sent">${JSON.stringify(change.action, null, 2)}</pre>
        </section>
      </main>
    `,
  });
}
