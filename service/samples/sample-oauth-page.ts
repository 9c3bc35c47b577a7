/*
 * Draws the two pages of a sample sign-in: one asks whether Korvel may use an account, the other
 * is where the answer "never" leads. Both take the request that was read from the address.
 * `allowPage` hands nothing on by itself: the parameters stay in the address, and the form adds
 * only the workspace and the answer.
 */
import { html } from "hono/html";
import type { Connector } from "../connections/catalogue";
import type { ServiceContext } from "../context";
import { pageDocument } from "../look/document";

/**
 * What is known of a sign-in once its address has been checked. `connector` is undefined when the
 * catalogue has none for the key; the pages then use general words.
 */
export interface AllowRequest {
  readonly connector: Connector | undefined;
  readonly clientId: string;
  readonly redirectUri: string;
  readonly state: string;
  readonly codeChallenge: string;
  readonly email: string;
}

/**
 * The first one also stands in when a form brings no workspace.
 */
export const WORKSPACES = ["Northwind", "Northwind Labs", "Northwind Support"] as const;

/** The page on which somebody lets Korvel use their account. */
export function allowPage({ address }: ServiceContext, { connector, email }: AllowRequest): Response {
  // The first letter of this name takes the place of a missing logo, so without a connector the
  // box shows "S".
  const name = connector?.name ?? "Sample service";
  // The form names no action, so the browser posts to the address it is on, query included, and
  // the parameters can be read from there again. The button that was pressed sends its value as
  // `answer`.
  return pageDocument({
    title: `Allow Korvel · ${name}`,
    styles: ALLOW_STYLES,
    body: html`
      <main class="allow">
        <div class="logos" aria-hidden="true">
          ${connector?.logo ? html`<img src="${address}/assets/${connector.logo}" alt="" />` : html`<span>${name[0]}</span>`}
        </div>
        <h1>Allow Korvel to use ${name}?</h1>
        <p class="quiet">You are signed in to ${name} as ${email}. This page stands in for the real one.</p>
        <form class="sheet" method="post">
          <p>${connector ? `Korvel wants to: ${lowerFirst(connector.description)}.` : "Korvel wants to use its tools."}</p>
          <label class="label">
            Workspace
            <select class="field" name="workspace">
              ${WORKSPACES.map((workspace) => html`<option>${workspace}</option>`)}
            </select>
          </label>
          <div class="answers">
            <button class="button main" name="answer" value="approve">Approve</button>
            <button class="button" name="answer" value="deny">Deny</button>
            <button class="button" name="answer" value="never">Never finish</button>
          </div>
        </form>
      </main>
    `,
  });
}

/** Some sign-ins are left lying: Korvel gives up waiting by itself. */
export function endlessPage({ connector }: AllowRequest): Response {
  // Has neither a form nor a way back, so whoever began the sign-in gets no code and no error.
  return pageDocument({
    title: "Still working",
    styles: ALLOW_STYLES,
    body: html`
      <main class="allow">
        <h1>${connector?.name ?? "The service"} is still working…</h1>
        <p class="quiet">It will never finish. Close this page, and see what Korvel makes of it.</p>
      </main>
    `,
  });
}

/**
 * The description follows a colon in the middle of a sentence: "Read issues" becomes "read
 * issues". An empty text stays empty.
 */
function lowerFirst(text: string): string {
  return text.charAt(0).toLowerCase() + text.slice(1);
}

/**
 * May stand below the functions that use it, as they read it only when called, after the module
 * has loaded.
 */
const ALLOW_STYLES = `
.allow { width: min(420px, 100%); margin: 0 auto; padding: max(48px, 12vh) 20px 48px; display: grid; gap: 12px; }
.allow > h1 + .quiet { margin-top: -8px; }
.allow > .sheet { display: grid; gap: 16px; padding: 20px; }
.logos { width: 44px; height: 44px; display: grid; place-items: center; border-radius: var(--radius-lg); background: #fff; border: 1px solid var(--color-border); color: #1c1b1a; font-weight: 600; }
.logos img { width: 26px; height: 26px; }
.answers { display: flex; flex-wrap: wrap; gap: 8px; }
`;
