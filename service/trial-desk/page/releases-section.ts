/*
 * Draws a form with the stable version and the release candidate of each client. The fields are
 * named after their ReleaseKind, and the `releases` action reads them back by those names. An
 * empty field means that nothing is published for that kind, and the placeholder shows the version
 * that then applies.
 */
import { html } from "hono/html";
import { clientVersion } from "@/shared/env/version";
import type { ReleaseKind } from "../../releases/published-versions";
import { VERSION_PATTERN } from "../trial-changes";
import type { TrialState } from "../trial-desk";

/**
 * The form is drawn from these rows and not from RELEASE_KINDS, so a new kind can be edited only
 * once it has a place here.
 */
const ROWS: readonly { name: string; stable: ReleaseKind; candidate: ReleaseKind }[] = [
  { name: "Desktop client", stable: "desktop", candidate: "desktop_candidate" },
  { name: "Pages in browsers", stable: "web", candidate: "web_candidate" },
];

/** The versions that clients find on offer. */
export function releasesSection({ releases }: TrialState) {
  // A placeholder isn't submitted, so an untouched empty field stays empty. Browsers don't test
  // `pattern` against an empty value, which lets a version be cleared; other values are parsed
  // again by trialChanges on arrival.
  const field = (kind: ReleaseKind, label: string) => html`
    <label class="label">
      ${label}
      <input
        class="field"
        name="${kind}"
        value="${releases[kind] ?? ""}"
        placeholder="${clientVersion()}"
        pattern="${VERSION_PATTERN}"
        title="A version such as 1.2.0"
        autocomplete="off"
      />
    </label>
  `;
  return html`
    <section class="sheet" aria-labelledby="releases">
      <div class="row">
        <div class="grow">
          <h2 id="releases">Releases</h2>
          <p class="quiet">Clients look for a newer version every five minutes, or when somebody asks them to.</p>
        </div>
      </div>
      <form method="post" data-now>
        <input type="hidden" name="do" value="releases" />
        ${ROWS.map(
          ({ name, stable, candidate }) => html`
            <div class="row rule versions">
              <span class="grow">${name}</span>
              ${field(stable, "Stable")} ${field(candidate, "Release candidate")}
            </div>
          `,
        )}
        <noscript><button class="button">Publish</button></noscript>
      </form>
    </section>
  `;
}
