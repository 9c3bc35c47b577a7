/*
 * Draws a checkbox for each feature flag and posts the ticked handles under `on`. Browsers don't
 * send unticked boxes, so the `flags` action takes a missing handle to mean off; every flag
 * therefore has to be in this form.
 */
import { html } from "hono/html";
import { featureFlags } from "../../records/feature-flags";
import type { TrialState } from "../trial-desk";

export function flagsSection({ flags }: TrialState) {
  // Sorting by handle keeps the boxes in place whatever order the object has. Underscores become
  // spaces only in the visible text, while the posted value keeps the handle as it is.
  const all = Object.entries(featureFlags(flags)).sort(([a], [b]) => a.localeCompare(b));
  return html`
    <section class="sheet" aria-labelledby="flags">
      <div class="row">
        <div class="grow">
          <h2 id="flags">Features</h2>
          <p class="quiet">Open pages notice a change within ten minutes, or when they are loaded again.</p>
        </div>
      </div>
      <form class="flags" method="post" data-now>
        <input type="hidden" name="do" value="flags" />
        ${all.map(
          ([handle, isOn]) => html`
            <label>
              <input type="checkbox" name="on" value="${handle}" ${isOn ? "checked" : ""} />
              ${handle.replaceAll("_", " ")}
            </label>
          `,
        )}
        <noscript><button class="button">Save</button></noscript>
      </form>
    </section>
  `;
}
