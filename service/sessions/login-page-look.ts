/**
 * Holds the login page's CSS and the browser script of its search field as strings that loginPage
 * passes to pageDocument. On input the script requests the search form's action with the form's
 * fields as query, parses the HTML answer and puts the children of its .people element in place of
 * the shown ones, so the list is rendered on the server alone. A counter numbers the requests: if
 * the answer to request 1 arrives after request 2 began, it is dropped, and a failed request
 * leaves the list as it was. The selectors .search and .people have to match the markup in
 * signInForm.
 */
export const LOGIN_STYLES = `
.login {
  width: min(420px, 100%);
  margin: 0 auto;
  padding: max(48px, 12vh) 20px 48px;
  display: grid;
  gap: 12px;
}
.login > .mark { margin-bottom: 8px; }
.login > h1 + .quiet { margin-top: -8px; }
.login > p:last-child { text-align: center; margin-top: 4px; }
.people { padding: 4px; }
.people section + section { border-top: 1px solid var(--color-border); margin-top: 4px; padding-top: 4px; }
.people h2 { padding: 8px 8px 4px; }
.person {
  width: 100%;
  display: flex;
  align-items: center;
  gap: 10px;
  padding: 6px 8px;
  border: 0;
  border-radius: var(--radius-md);
  background: none;
  text-align: start;
  transition: background var(--duration-fast);
}
.person:hover { background: var(--color-accent); }
.person:active { background: var(--color-accent-strong); }
.person .who { flex: 1; min-width: 0; display: grid; }
.person strong { font-weight: 500; line-height: 18px; }
.person .who > * { overflow: hidden; text-overflow: ellipsis; white-space: nowrap; }
.person .quiet { font-size: var(--text-xs); line-height: 16px; }
.avatar {
  flex: none;
  width: 28px;
  height: 28px;
  display: grid;
  place-items: center;
  overflow: hidden;
  border-radius: 50%;
  font-size: var(--text-xxs);
  font-weight: 600;
  color: var(--color-secondary-foreground);
  background: var(--color-muted);
}
.avatar img { width: 100%; height: 100%; object-fit: cover; }
.nobody { padding: 24px 8px; text-align: center; }
.sign-up { display: grid; gap: 14px; padding: 20px; }
.closed { display: grid; gap: 6px; overflow-wrap: anywhere; }
.closed .message { margin-top: -6px; white-space: pre-line; }
.closed strong { font-weight: 500; }
.closed a, [data-theme="dark"] .closed a { color: inherit; }
.sign-up .button { margin-top: 4px; }
`;

/** Finds people while somebody types; without it the search field still works with Enter. */
export const LOGIN_SCRIPT = `
const form = document.querySelector(".search");
let latest = 0;
form.addEventListener("input", async () => {
  const mine = ++latest;
  const address = form.action + "?" + new URLSearchParams(new FormData(form));
  const answer = await fetch(address).then((response) => response.text()).catch(() => null);
  if (mine !== latest || answer === null) return;
  const found = new DOMParser().parseFromString(answer, "text/html").querySelector(".people");
  document.querySelector(".people").replaceChildren(...found.childNodes);
});
`;
