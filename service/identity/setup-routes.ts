/*
 * Serves one page on which an admin switches a sample domain, sign-on connection or directory on
 * or off. The token in the address carries both the admin and the purpose, so neither route looks
 * up a session. A GET shows the present state; a POST writes the wanted state and redirects to the
 * same address, which shows the result.
 */
import { Hono } from "hono";
import { html } from "hono/html";
import { connectPage } from "../connections/connect/connect-page";
import type { ServiceContext } from "../context";
import { isOwnOrigin } from "../gateway/origins";
import { readForm } from "../gateway/read-form";
import { pageDocument } from "../look/document";
import { organizations } from "../records/organizations";
import { type SampleIdentity, sampleIdentity, switchSampleIdentity } from "./sample-identity";
import { type IdentityPurpose, readIdentitySetup } from "./setup-link";

const PATH = "/identity-setup";

/** Stands for the pages of an identity service: an admin switches a sample of what it would set up. */
export function identitySetupRoutes(service: ServiceContext): Hono {
  const routes = new Hono();

  routes.get(PATH, ({ req }) => {
    const setup = readIdentitySetup(service, req.query("token") ?? "");
    if (!setup) return ended();
    const { purpose, admin } = setup;
    const organization = organizations(service.store).get(admin.organization_id)?.name ?? "";
    return setupPage(purpose, organization, sampleIdentity(service.store, admin.organization_id, purpose));
  });

  routes.post(PATH, async ({ req }) => {
    if (!isOwnOrigin(service, req.header("origin") ?? ""))
      return new Response("Not from here", { status: 403 });
    // Read again here, as the link may have ended, or the admin lost the role, since the page was
    // shown.
    const setup = readIdentitySetup(service, req.query("token") ?? "");
    if (!setup) return ended();
    const form = await readForm(req);
    if (!form.has("state")) return new Response("That can't be set", { status: 422 });
    // The form names the wanted state and doesn't flip the present one, so sending it twice
    // changes nothing the second time. Any value but on means off.
    switchSampleIdentity(service, setup.admin, setup.purpose, form.get("state") === "on");
    // A location of only the query, such as ?token=abc, resolves against the current path, so the
    // token stays. After a 303 the browser asks by GET, and a reload doesn't send the form again.
    return new Response(null, { status: 303, headers: { location: new URL(req.url).search } });
  });

  return routes;
}

/**
 * Both routes answer with this when the token can't be read as a setup, without telling which
 * check failed.
 */
function ended(): Response {
  return connectPage({
    title: "This link has ended",
    text: "Open the security settings in Korvel, and start again from there.",
    status: 403,
  });
}

interface Texts {
  readonly title: string;
  readonly text: string;
  readonly on: string;
  readonly off: string;
}

const TEXTS: Record<IdentityPurpose, Texts> = {
  domains: {
    title: "Verify a domain",
    text: "People with an address at a verified domain belong to your organization.",
    on: "Verify domain",
    off: "Remove domain",
  },
  sso: {
    title: "Set up single sign-on",
    text: "Members can then sign in with the accounts of your identity provider.",
    on: "Activate connection",
    off: "Deactivate connection",
  },
  directory: {
    title: "Connect a directory",
    text: "Members and groups then follow your identity provider.",
    on: "Connect directory",
    off: "Disconnect directory",
  },
};

/**
 * The form has no action, so it posts to the page's own address with its token. The button carries
 * the opposite of the present state: while isOn holds, it sends off and shows the off label.
 */
function setupPage(purpose: IdentityPurpose, organization: string, { name, isOn }: SampleIdentity): Response {
  const { title, text, on, off } = TEXTS[purpose];
  return pageDocument({
    title: `${title} · Korvel`,
    styles: STYLES,
    body: html`
      <main class="setup">
        <img src="/korvel-mark.svg" alt="" width="32" height="32" />
        <h1>${title}</h1>
        <p class="quiet">${text}</p>
        <form class="sheet" method="post">
          <p class="what"><strong>${name}</strong><span class="quiet">${organization}</span></p>
          <p class="state" data-on="${isOn ? "yes" : "no"}" role="status">${isOn ? "Active" : "Not active"}</p>
          <button class="button ${isOn ? "" : "main"}" name="state" value="${isOn ? "off" : "on"}">
            ${isOn ? off : on}
          </button>
        </form>
        <p class="quiet">This is a sample: no identity provider is asked. Close this page to go back to Korvel.</p>
      </main>
    `,
  });
}

/**
 * The top padding is 16% of the window's height but at least 48px: 128px in a window of 800px,
 * 48px in one of 250px.
 */
const STYLES = `
.setup { width: min(460px, 100%); margin: 0 auto; padding: max(48px, 16vh) 20px 48px; display: grid; gap: 12px; }
.setup > img { margin-bottom: 8px; }
.setup > h1 + .quiet { margin-top: -8px; }
.setup > .sheet { display: flex; flex-wrap: wrap; align-items: center; gap: 12px; padding: 16px 20px; }
.what { display: grid; flex: 1 1 160px; min-width: 0; overflow-wrap: anywhere; }
.what strong { font-weight: 500; }
.state { font-size: var(--text-sm); color: var(--color-muted-foreground); }
.state[data-on="yes"] { color: var(--color-success); }
`;
