/*
 * Builds the page on which a signed-in person decides about a tool's request. The form has no
 * action, so it posts to the page's own address and the request in the query comes along; the body
 * adds the person's id and the answer. Name and return address come from the tool, so they go
 * through the html template, which escapes what is put into it.
 */
import { html } from "hono/html";
import type { ServiceContext } from "../../context";
import { isLoopbackHost } from "../../gateway/origins";
import { pageDocument } from "../../look/document";
import { organizations } from "../../records/organizations";
import { fullName, type Person } from "../../records/people";
import type { AllowRequest } from "./allow-request";

/** Asks somebody whether a tool may use Korvel in their name. */
export function allowPage(
  { store }: ServiceContext,
  { client: { client_name }, redirectUri }: AllowRequest,
  person: Person,
  otherAccount: string,
): Response {
  // This can't throw for a request from readAllowRequest, which lets through only addresses that
  // parse. The host includes a port, as in "tool.example:8443".
  const { host } = new URL(redirectUri);
  // Both buttons share the name "answer", so only the value of the pressed one is sent.
  return pageDocument({
    title: `Allow ${client_name} · Korvel`,
    styles: STYLES,
    body: html`
      <main class="allow">
        <img src="/korvel-mark.svg" alt="" width="32" height="32" />
        <h1>Allow ${client_name} to use Korvel?</h1>
        <p class="quiet">
          You are signed in as <strong>${fullName(person) ?? person.email}</strong> of
          ${organizations(store).get(person.organization_id)?.name}.
          <a href="${otherAccount}">Use another account</a>
        </p>
        <form class="sheet" method="post">
          <input type="hidden" name="user_id" value="${person.id}" />
          <p>In your name it can then:</p>
          <ul>
            <li>Search and read the canvases and action items that you may open</li>
            <li>Create canvases</li>
            <li>Add text to canvases that you may edit</li>
          </ul>
          <div class="answers">
            <button class="button main" name="answer" value="allow">Allow</button>
            <button class="button" name="answer" value="deny">Don't allow</button>
          </div>
        </form>
        <p class="quiet">
          Allow it only if you have just begun this yourself. You go back to
          ${isLoopbackHost(host) ? "a program on this computer" : html`<strong>${host}</strong>`}.
        </p>
      </main>
    `,
  });
}

/**
 * Names may have 200 characters without a space, and hosts can be long too; they have to break
 * anywhere to stay within the 420px column.
 */
const STYLES = `
.allow { width: min(420px, 100%); margin: 0 auto; padding: max(48px, 12vh) 20px 48px; display: grid; gap: 12px; }
.allow > img { margin-bottom: 8px; }
.allow > h1 { overflow-wrap: anywhere; }
.allow > h1 + .quiet { margin-top: -8px; }
.allow strong { font-weight: 500; color: var(--color-foreground); overflow-wrap: anywhere; }
.allow > .sheet { display: grid; gap: 12px; padding: 20px; }
.allow li { position: relative; padding-inline-start: 18px; }
.allow li + li { margin-top: 4px; }
.allow li::before { content: "•"; position: absolute; inset-inline-start: 4px; color: var(--color-muted-foreground); }
.answers { display: flex; flex-wrap: wrap; gap: 8px; margin-top: 4px; }
`;
