/*
 * Renders the login page on the server, either as a list of people to sign in as or as a sign-up
 * form. loginPage builds the common frame and passes the request, with whatever an earlier attempt
 * left in the state, to one of the two form functions. Both post to /auth/login with the
 * parameters from loginQuery in the address, so the flow, the return address or challenge and the
 * chosen form survive a round trip. The html tag escapes the plain strings put into it and takes
 * nested html results as markup.
 */
import { html } from "hono/html";
import { checkAddress } from "@/shared/address/check-address";
import type { ServiceContext } from "../context";
import { pageDocument } from "../look/document";
import { joinInstructionsOf } from "../records/identity";
import { type OrganizationRecord, organizations } from "../records/organizations";
import { fullName, type Person, userAnswer } from "../records/people";
import { LOGIN_SCRIPT, LOGIN_STYLES } from "./login-page-look";
import { type LoginRequest, loginQuery } from "./login-request";
import { findSignInChoices } from "./sign-in-choices";

/**
 * What the route hands over for this rendering. The sign-in form reads search and failure, the
 * sign-up form failure, closed and entered; without any of them the page appears as on a first
 * visit.
 */
interface LoginPageState {
  readonly search?: string;
  readonly failure?: string;
  /** Who signs up belongs to it, but has to be invited. */
  readonly closed?: OrganizationRecord;
  /**
   * Goes back into the fields, so that a refused sign-up needn't be typed again.
   */
  readonly entered?: { readonly name: string; readonly email: string };
}

export function loginPage(
  service: ServiceContext,
  request: LoginRequest,
  state: LoginPageState = {},
): Response {
  const isSignUp = request.form === "sign-up";
  // The script attaches its listener to .search as soon as it runs. The sign-up form has no such
  // element and the script would throw there, so it is left out.
  return pageDocument({
    title: isSignUp ? "Create your account · Korvel" : "Sign in · Korvel",
    styles: LOGIN_STYLES,
    script: isSignUp ? undefined : LOGIN_SCRIPT,
    body: html`
      <main class="login">
        <img class="mark" src="/korvel-mark.svg" alt="" width="32" height="32" />
        ${isSignUp ? signUpForm(service, request, state) : signInForm(service, request, state)}
      </main>
    `,
  });
}

/**
 * The search is a GET form and the list a POST form. A browser replaces the query of a GET form's
 * action with the form's fields, so the request's parameters travel there as hidden inputs, while
 * the POST form can keep them in its address.
 */
function signInForm(
  service: ServiceContext,
  request: LoginRequest,
  { search = "", failure }: LoginPageState,
) {
  // Without search words up to 5 people of each organisation come back, with them up to 20. An
  // organisation without a match has no group, so an empty list means that nobody matched.
  const groups = findSignInChoices(service.store, search);
  return html`
    <h1>Sign in to Korvel</h1>
    <p class="quiet">
      ${request.flow === "app" ? "Korvel opens again once you have chosen an account." : "Choose an account."}
    </p>
    ${failure ? html`<p class="failure" role="alert">${failure}</p>` : ""}
    <form class="search" method="get" action="/auth/login" role="search">
      ${[...new URLSearchParams(loginQuery(request))].map(
        ([name, value]) => html`<input type="hidden" name="${name}" value="${value}" />`,
      )}
      <input
        class="field"
        type="search"
        name="search"
        value="${search}"
        placeholder="Search people"
        aria-label="Search people"
        autocomplete="off"
        autofocus
      />
    </form>
    <form class="sheet people" method="post" action="/auth/login?${loginQuery(request)}">
      ${groups.map(
        ({ organizationId, people }) => html`
          <section>
            <h2>${organizations(service.store).get(organizationId)?.name}</h2>
            <ul>
              ${people.map((person) => html`<li>${personButton(service, person)}</li>`)}
            </ul>
          </section>
        `,
      )}
      ${groups.length === 0 ? html`<p class="quiet nobody">Nobody is called “${search}”.</p>` : ""}
    </form>
    <p class="quiet">New here? <a href="/auth/login?${loginQuery(request, "sign-up")}">Create an account</a></p>
  `;
}

/**
 * A submit button sends its name and value only when it is the one pressed, so the form posts a
 * single user_id without any script.
 */
function personButton(service: ServiceContext, person: Person) {
  const name = fullName(person) ?? person.email ?? "";
  const picture = userAnswer(service, person).profile_picture_url;
  // Ana Ruiz gives AR, and a person with only one of the names gives one letter. With neither, the
  // first character of the displayed name is used.
  const initials = `${person.first_name?.[0] ?? ""}${person.last_name?.[0] ?? ""}` || name[0];
  return html`
    <button class="person" name="user_id" value="${person.id}">
      <span class="avatar" aria-hidden="true">${picture ? html`<img src="${picture}" alt="" />` : initials}</span>
      <span class="who"><strong>${name}</strong><span class="quiet">${person.email}</span></span>
      <span class="quiet">${person.onboarding_completed_at ? roleName(person) : "Not onboarded"}</span>
    </button>
  `;
}

function roleName({ role }: Person): string {
  return role === "admin" ? "Admin" : "Member";
}

/** What its admins want people to know whom their rules keep out. */
function closedNotice({ store }: ServiceContext, { id, name }: OrganizationRecord) {
  const { message, url } = joinInstructionsOf(store, id);
  // The link is rendered only for an address of the kind "web"; for any other, or none, the notice
  // and the message stand without it.
  const address = url ? checkAddress(url) : undefined;
  return html`
    <div class="failure closed" role="alert">
      <p>People join ${name} by invitation. Ask one of its admins for one.</p>
      ${message ? html`<p><strong>A message from the administrators</strong></p><p class="message">${message}</p>` : ""}
      ${
        address?.kind === "web"
          ? html`<p><a href="${address.href}" rel="noopener noreferrer">How to get access</a></p>`
          : ""
      }
    </div>
  `;
}

/**
 * loginQuery keeps the request's own form unless another is named, so a submit comes back as a
 * sign-up, and the link below leads to the sign-in form with the other parameters unchanged.
 */
function signUpForm(
  service: ServiceContext,
  request: LoginRequest,
  { failure, closed, entered }: LoginPageState,
) {
  return html`
    <h1>Create your account</h1>
    <p class="quiet">With an address of your company you join its workspace.</p>
    <form class="sheet sign-up" method="post" action="/auth/login?${loginQuery(request)}">
      ${failure ? html`<p class="failure" role="alert">${failure}</p>` : ""}
      ${closed ? closedNotice(service, closed) : ""}
      <label class="label">
        Full name
        <input class="field" name="name" value="${entered?.name ?? ""}" autocomplete="name" required autofocus />
      </label>
      <label class="label">
        Work e-mail
        <input class="field" type="email" name="email" value="${entered?.email ?? ""}" autocomplete="email" required />
      </label>
      <button class="button main">Create account</button>
    </form>
    <p class="quiet">
      Already have an account? <a href="/auth/login?${loginQuery(request, "sign-in")}">Sign in</a>
    </p>
  `;
}
