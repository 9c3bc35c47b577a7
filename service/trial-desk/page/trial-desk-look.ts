/**
 * Gives the trial desk its style sheet and its browser script as plain strings, which the page
 * embeds. The script sends each form by fetch and puts the main element of the answer in place of
 * the shown one; open details and the focus are carried over by their position in the page. Each
 * request takes a number from a shared counter, so an answer is dropped once a later request has
 * begun: number 1 arriving when the counter stands at 2 changes nothing. The timed refresh takes
 * the same path, but waits while a control has the focus or the page is hidden.
 */
export const TRIAL_DESK_STYLES = `
.desk { width: min(760px, 100%); margin: 0 auto; padding: 32px 20px 64px; display: grid; gap: 16px; }
.desk header { display: flex; align-items: center; gap: 10px; }
.desk header h1 { flex: 1; }
.desk header a { font-size: var(--text-sm); }
.desk h2 { font-size: var(--text-base); line-height: 20px; color: inherit; }
.row { display: flex; align-items: center; gap: 8px; min-height: 48px; padding: 8px 16px; flex-wrap: wrap; }
.row + .row { border-top: 1px solid var(--color-border); }
.grow { flex: 1; min-width: 180px; }
.row .field { width: auto; max-width: 100%; font-size: var(--text-sm); }
.row > .field { width: 220px; }
.row > .address { width: 400px; font-family: var(--font-mono); }
.rule { align-items: end; padding-bottom: 16px; }
.rule .label { font-size: var(--text-xs); color: var(--color-secondary-foreground); }
.rule .grow .field { width: 100%; }
.rule [type="number"] { width: 88px; }
.versions .label { flex: 0 1 200px; }
.versions .field { width: 100%; }
@media (max-width: 600px) {
  .versions .grow { flex-basis: 100%; }
  .versions .label { flex-grow: 1; }
}
.flags { padding: 0 16px 16px; columns: 3 200px; font-size: var(--text-sm); }
.flags label { display: flex; align-items: center; gap: 8px; height: 28px; break-inside: avoid; }
input[type="checkbox"] { width: 14px; height: 14px; margin: 0; accent-color: var(--color-primary); }
.sent { margin: 0; padding: 16px; overflow-x: auto; white-space: pre-wrap; overflow-wrap: anywhere; font: var(--text-sm) var(--font-mono); }
details.row { display: block; line-height: 32px; }
.menu { display: flex; flex-wrap: wrap; align-items: center; gap: 8px; padding: 4px 0 8px; }
kbd { font: var(--text-xs) var(--font-mono); color: var(--color-muted-foreground); }
`;

/** Switches act at once and without losing the place; the page also follows what happens elsewhere. */
export const TRIAL_DESK_SCRIPT = `
const REFRESH_MS = 3000;
let latest = 0;

async function show(request) {
  const mine = ++latest;
  const answer = await request.then((response) => response.text()).catch(() => null);
  if (mine !== latest || answer === null) return;
  const next = new DOMParser().parseFromString(answer, "text/html");
  document.querySelectorAll("details").forEach(({ open }, index) => {
    const same = next.querySelectorAll("details")[index];
    if (same) same.open = open;
  });
  // A parsed page has the buttons for browsers without scripts, this one hadn't when it was loaded.
  const controls = () =>
    [...document.querySelectorAll("main :is(a, button, input, select, summary):not(noscript *)")];
  const focused = controls().indexOf(document.activeElement);
  document.querySelector("main").replaceWith(next.querySelector("main"));
  controls()[focused]?.focus({ preventScroll: true });
}

document.addEventListener("submit", (event) => {
  event.preventDefault();
  const body = new URLSearchParams(new FormData(event.target, event.submitter));
  show(fetch(location.href, { method: "POST", body }));
});
document.addEventListener("change", (event) => {
  const form = event.target.form;
  if (form?.hasAttribute("data-now")) form.requestSubmit();
});
setInterval(() => {
  // Nothing moves under somebody's hands.
  const isBusy = document.activeElement?.matches("input, select, summary, button");
  if (!isBusy && !document.hidden) show(fetch(location.href));
}, REFRESH_MS);
`;
