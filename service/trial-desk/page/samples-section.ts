/*
 * Lists the addresses and the key of the sample services in read-only fields, to be copied from
 * there. Nothing is posted from this section. The values are worked out at each rendering from the
 * service and its store.
 */
import { html } from "hono/html";
import type { ServiceContext } from "../../context";
import { sampleOauthAddress, sampleServerAddress } from "../../samples/sample-address";
import { SAMPLE_HEADER, sampleKey } from "../../samples/sample-key";

/** What to enter where Korvel asks for outside services. */
export function samplesSection(service: ServiceContext) {
  // Both endpoints are built on this one address. It gets the same name as the MCP server below,
  // and the two have to be changed together.
  const oauth = sampleOauthAddress(service, "warehouse");
  // The position of an entry gives its field the ID that the label points to, so entries can be
  // added or reordered without further changes.
  const entries: readonly [string, string][] = [
    ["MCP server", sampleServerAddress(service, "warehouse")],
    [`Its header ${SAMPLE_HEADER}`, sampleKey(service.store)],
    ["Authorization endpoint", `${oauth}/authorize`],
    ["Token endpoint", `${oauth}/token`],
  ];
  return html`
    <section class="sheet" aria-labelledby="samples">
      <div class="row">
        <div class="grow">
          <h2 id="samples">Sample services</h2>
          <p class="quiet">
            They stand in for real outside services. The server opens with its header or after a sign-in at the endpoints, which
            know every client ID.
          </p>
        </div>
      </div>
      ${entries.map(
        ([label, value], index) => html`
          <div class="row">
            <label class="grow" for="sample-${index}">${label}</label>
            <input class="field address" id="sample-${index}" value="${value}" readonly />
          </div>
        `,
      )}
    </section>
  `;
}
