/*
 * Offers a meeting that begins shortly to the people whose connected accounts include a calendar.
 * The accounts are narrowed first, then their owners are looked up, and the resulting list decides
 * both the sentence under the heading and whether there is a form. The form posts `do=meeting`
 * with the chosen person and the value of the pressed button, which the `meeting` action in
 * trial-desk-actions.ts reads.
 */
import { html } from "hono/html";
import type { ServiceContext } from "../../context";
import { connectionAccounts } from "../../records/connection-accounts";
import { fullName, people } from "../../records/people";

/** Lets somebody have a meeting soon, without waiting for the next one in their calendar. */
export function calendarSection({ store }: ServiceContext) {
  // An account with `trouble` is left out even if it has calendars, so its owner can be chosen
  // only through another account.
  const accounts = connectionAccounts(store)
    .list()
    .filter(({ calendars, trouble }) => calendars && !trouble);
  // Accounts of user IDs a, a, b give the owners a and b, because the Set drops repeats and keeps
  // the order. An ID without a record becomes an empty array, which flatMap removes.
  const owners = [...new Set(accounts.map(({ user_id }) => user_id))].flatMap(
    (id) => people(store).get(id) ?? [],
  );
  return html`
    <section class="sheet" aria-labelledby="calendar">
      <div class="row">
        <div class="grow">
          <h2 id="calendar">Calendar</h2>
          <p class="quiet">
            ${
              owners.length > 0
                ? "A meeting begins in a minute. The desktop client reads the calendar when the screen is unlocked, at most every half minute."
                : "Nobody has connected a calendar."
            }
          </p>
        </div>
      </div>
      ${
        owners.length > 0
          ? html`
              <form class="row" method="post">
                <input type="hidden" name="do" value="meeting" />
                <label class="label grow">
                  For
                  <select class="field" name="person">
                    ${owners.map((person) => html`<option value="${person.id}">${fullName(person) ?? person.email}</option>`)}
                  </select>
                </label>
                <button class="button" name="value" value="without-notes">Plan a meeting</button>
                <button class="button" name="value" value="with-notes">Plan one with notes</button>
              </form>
            `
          : ""
      }
    </section>
  `;
}
