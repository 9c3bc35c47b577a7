/*
 * Renders the part of the trial desk's page that sets how the service behaves: outages, speeds,
 * terminals and the rules for single requests. It only reads the state it is given; every control
 * is a form that posts a `do` field naming the action, along with its values. The tables at the
 * top pair each value with its label, and the one for refusals serves twice, for the menu of a new
 * rule and for the sentence that describes an existing one.
 */
import { html } from "hono/html";
import type { FaultRule, Refusal, TerminalCloseCode, TrialState } from "../trial-desk";
import { actionButton } from "./action-button";

/**
 * The empty string stands for a rule without refusal, since a form field can't carry null.
 * `describeRule` puts these labels in the middle of a sentence, so they have to read well there
 * with a small first letter.
 */
const REFUSALS: readonly [Refusal | "", string][] = [
  ["", "Answer as usual"],
  [401, "401 · signed out"],
  [404, "404 · not found"],
  [418, "418 · must update"],
  [429, "429 · too many requests"],
  [500, "500 · failure"],
  [503, "503 · busy"],
  ["not-json", "502 · not JSON"],
  ["break", "Break the connection"],
];

/**
 * Bytes a second, in steps of ten; the empty string is chosen when the state holds no limit.
 */
const UPLOAD_SPEEDS: readonly [number | "", string][] = [
  ["", "As fast as they come"],
  [1_000_000, "1 MB a second"],
  [100_000, "100 kB a second"],
  [10_000, "10 kB a second"],
];

/**
 * Factors on the usual pace, where 1 changes nothing. A pace in the state that isn't listed here
 * selects no entry, and the browser then shows the first one.
 */
const ASSISTANT_SPEEDS: readonly [number, string][] = [
  [0.2, "Five times slower"],
  [1, "At its usual pace"],
  [10, "Ten times faster"],
  [1000, "At once"],
];

/**
 * The WebSocket standard reserves 1006 for a connection that was lost without a close frame, so it
 * can't be sent as a code like the other two.
 */
const TERMINAL_ENDS: readonly [TerminalCloseCode, string][] = [
  [1000, "End the shells"],
  [4403, "Take the right away"],
  [1006, "Break the connections"],
];

/** What the JSON interface answers, how late, and whether at all. */
export function answersSection(state: TrialState) {
  const {
    outage,
    speech_outage: isDeaf,
    rules,
    upload_bytes_per_second: speed,
    assistant_speed: pace,
  } = state;
  // The two switches post the state that is to come, not a wish to toggle: while the service
  // answers, its button carries "true" for the outage. A rule is named by its position in the
  // list, counted from 0. The buttons inside `noscript` show only where scripts are off, as a
  // select doesn't submit its form by itself.
  return html`
    <section class="sheet" aria-labelledby="answers">
      <div class="row">
        <div class="grow">
          <h2 id="answers">Service</h2>
          <p class="quiet">${outage ? "Gone: every request and stream breaks." : "Answers as usual."}</p>
        </div>
        ${actionButton("outage", String(!outage), outage ? "Bring it back" : "Let it go away", outage)}
      </div>
      <div class="row">
        <span class="grow">
          Speech to text ${isDeaf ? "is cut off: recordings wait for it." : "listens as usual."}
        </span>
        ${actionButton("speech", String(!isDeaf), isDeaf ? "Connect it again" : "Cut it off", isDeaf)}
      </div>
      <form class="row" method="post" data-now>
        <input type="hidden" name="do" value="uploads" />
        <label class="grow" for="speed">Uploads</label>
        <select class="field" id="speed" name="value">
          ${UPLOAD_SPEEDS.map(([value, label]) => option(value, label, (speed ?? "") === value))}
        </select>
        <noscript><button class="button">Set</button></noscript>
      </form>
      <form class="row" method="post" data-now>
        <input type="hidden" name="do" value="assistant" />
        <label class="grow" for="pace">The assistant works</label>
        <select class="field" id="pace" name="value">
          ${ASSISTANT_SPEEDS.map(([value, label]) => option(value, label, pace === value))}
        </select>
        <noscript><button class="button">Set</button></noscript>
      </form>
      <div class="row">
        <span class="grow">Terminals</span>
        ${TERMINAL_ENDS.map(([code, label]) => actionButton("terminals", String(code), label))}
      </div>
      ${rules.map(
        (rule, index) => html`
          <div class="row">
            <span class="grow">${describeRule(rule)}</span>
            ${actionButton("remove-rule", String(index), "Remove")}
          </div>
        `,
      )}
      <form class="row rule" method="post">
        <input type="hidden" name="do" value="add-rule" />
        <label class="label grow">
          Requests whose address contains
          <input class="field" name="match" placeholder="Any address, such as /users" autocomplete="off" />
        </label>
        <label class="label">
          Which
          <select class="field" name="which">
            ${option("all", "All", true)} ${option("changes", "Changes only", false)}
          </select>
        </label>
        <label class="label">
          Wait, in ms
          <input class="field" name="delay_ms" type="number" min="0" max="600000" step="100" value="0" />
        </label>
        <label class="label">
          Then
          <select class="field" name="refusal">
            ${REFUSALS.map(([value, label]) => option(value, label, value === ""))}
          </select>
        </label>
        <label class="label">
          How often
          <select class="field" name="times">
            ${option("", "Always", true)} ${option(1, "Once", false)} ${option(3, "Three times", false)}
          </select>
        </label>
        <button class="button">Add</button>
      </form>
    </section>
  `;
}

/**
 * Callers compare before they call, so numbers and the empty string are matched by their own type
 * and turn into text only here.
 */
function option(value: string | number, label: string, isSelected: boolean) {
  return html`<option value="${value}" ${isSelected ? "selected" : ""}>${label}</option>`;
}

/**
 * Puts a rule into one line. With match "/users", changes only, 1500 ms, refusal 503 and three
 * times left it gives: Changes with “/users”: wait 1.5 s, then 503 · busy (3 times more).
 */
function describeRule({ match, changes_only, delay_ms, refusal, times }: FaultRule): string {
  const kind = changes_only ? "changes" : "requests";
  const what = match ? `${changes_only ? "Changes" : "Requests"} with “${match}”` : `All ${kind}`;
  const wait = delay_ms > 0 ? ` wait ${delay_ms / 1000} s, then` : "";
  // A null refusal becomes the empty string and so finds "Answer as usual".
  const answer = REFUSALS.find(([value]) => value === (refusal ?? ""))?.[1] ?? "";
  // Null means without end and adds nothing.
  const often = times === null ? "" : times === 1 ? " (once more)" : ` (${times} times more)`;
  // Only the first letter is made small; labels that begin with a digit stay as they are.
  return `${what}:${wait} ${answer.charAt(0).toLowerCase()}${answer.slice(1)}${often}`;
}
