/*
 * Lists the open sessions, the last of the stored list first, each with a button to end it. The
 * button carries the ID of the session to the `end-session` action in trial-desk-actions.ts.
 */
import { html } from "hono/html";
import type { ServiceContext } from "../../context";
import { organizations } from "../../records/organizations";
import { fullName, people } from "../../records/people";
import { sessions } from "../../sessions/sessions";
import { actionButton } from "./action-button";

export function sessionsSection({ store }: ServiceContext) {
  // toReversed returns a copy, so the list from the store isn't reordered.
  const open = sessions(store).list().toReversed();
  // A session can outlast the record of its person. The user ID then stands in for the name, and
  // the organization stays blank, because the `html` helper leaves out undefined values.
  return html`
    <section class="sheet" aria-labelledby="sessions">
      <div class="row">
        <div class="grow">
          <h2 id="sessions">Signed in</h2>
          ${open.length === 0 ? html`<p class="quiet">Nobody is signed in.</p>` : ""}
        </div>
      </div>
      ${open.map((session) => {
        const person = people(store).get(session.user_id);
        const organization = person && organizations(store).get(person.organization_id);
        return html`
          <div class="row">
            <span class="grow">
              ${person ? fullName(person) : session.user_id}
              <span class="quiet">
                ${organization?.name} · ${session.client}${session.active ? "" : " · not the active account"}
              </span>
            </span>
            ${actionButton("end-session", session.id, "Expire")}
          </div>
        `;
      })}
    </section>
  `;
}
