/*
 * Lists the latest changes meant for outside systems, each linked to a page of its own.
 * `describeSending` words the line below each title and is also used by that page in
 * sent-change-page.ts.
 */
import { html } from "hono/html";
import { titleOf } from "../../action-items/new-item";
import type { ServiceContext } from "../../context";
import { fullName, people } from "../../records/people";
import { type SentChange, sentChanges } from "../../records/sent-changes";

/** So many are listed, the latest first. */
const SHOWN = 20;

/** What outside systems would have been sent. */
export function sentSection({ store }: ServiceContext) {
  const all = sentChanges(store).list();
  // This relies on the list being in order from oldest to newest. Of 25 changes, the slice keeps
  // the 6th to the 25th, and the reversal puts the 25th on top.
  const latest = all.slice(-SHOWN).toReversed();
  return html`
    <section class="sheet" aria-labelledby="sent">
      <div class="row">
        <div class="grow">
          <h2 id="sent">Outside systems</h2>
          <p class="quiet">
            ${all.length === 0 ? "Nothing would have been sent yet." : "This would have been sent to them."}
          </p>
        </div>
      </div>
      ${latest.map(
        (change) => html`
          <div class="row">
            <span class="grow">
              <a href="/trial-desk/sent/${change.id}">${titleOf(change.action)}</a>
              <span class="quiet">${describeSending(store, change)}</span>
            </span>
          </div>
        `,
      )}
    </section>
  `;
}

/** Where a change went, from whom, and whether it still stands there. */
export function describeSending(store: ServiceContext["store"], change: SentChange): string {
  const sender = people(store).get(change.sent_by);
  // The `||` also catches a person who is still on record but has no name, not only one who can't
  // be found.
  const name = (sender && fullName(sender)) || "somebody who has left";
  // The first 16 characters reach down to the minute. Nothing is converted, so `sent_at` has to be
  // in UTC for the label to be true.
  const time = `${change.sent_at.slice(0, 16).replace("T", " ")} UTC`;
  return `${change.system} · by ${name}, ${time}${change.taken_back_at ? " · taken back" : ""}`;
}
