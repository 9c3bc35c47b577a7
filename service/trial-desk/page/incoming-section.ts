/*
 * Lets messages, mail and events come in as if from outside, and lists the latest automation runs
 * below. Channels and active users fill the form for messages. The event triggers of enabled
 * automations are gathered once and then split: those for mail suggest addresses, and the others,
 * except webhooks, get a row with a button. The forms and buttons are answered by the actions
 * `channel-message`, `mail` and `event` in trial-desk-actions.ts.
 */
import { html } from "hono/html";
import type { EventTrigger } from "@/api/types";
import { eventTypes, INBOUND_MAIL, WEBHOOK } from "../../automations/event-types";
import { mailAddressOf } from "../../automations/mail-address";
import type { ServiceContext } from "../../context";
import { automationRuns } from "../../records/automation-runs";
import { automations } from "../../records/automations";
import { canvases } from "../../records/canvases";
import { channels, channelTypeNames } from "../../records/channels";
import { fullName, people } from "../../records/people";
import { actionButton } from "./action-button";

/** So many runs are listed, the latest first. */
const SHOWN_RUNS = 3;

/** What comes in from outside systems, and may start automations. */
export function incomingSection({ store }: ServiceContext) {
  const all = channels(store).list();
  // Collected so that the senders on offer can be limited to organizations that have at least one
  // channel.
  const organizations = new Set(all.map(({ organization_id }) => organization_id));
  // Accounts of another type or status are left out, as are people of organizations without a
  // channel. For anybody else there is the field for a newcomer.
  const senders = people(store)
    .list()
    .filter(
      ({ organization_id, type, status }) =>
        organizations.has(organization_id) && type === "user" && status === "active",
    );
  // The fallback covers both a canvas that is gone and one whose title is null or undefined. An
  // empty title is kept as it is.
  const titleOf = (canvasId: string) => canvases(store).get(canvasId)?.title ?? "Untitled automation";
  // This gives an entry for each event trigger, not for each automation: one with a mail trigger
  // and two other event triggers appears three times with the same `canvas_id`. Automations
  // without triggers add nothing, thanks to the default. Returning an empty array for other kinds
  // of trigger drops them and leaves `trigger` typed as an EventTrigger.
  const waiting = automations(store)
    .list()
    .filter(({ enabled }) => enabled)
    .flatMap(({ canvas_id, triggers = [] }) =>
      triggers.flatMap((trigger) => (trigger.type === "event" ? { canvas_id, trigger } : [])),
    );
  // These only fill the suggestions of the address field. Any other address can still be typed and
  // is passed on to receiveMail.
  const mailboxes = waiting.filter(({ trigger }) => trigger.event_type === INBOUND_MAIL);
  // Mail is left out because it has its own form, which supplies a sender and a text. Webhook
  // triggers are left out too, so they show up in neither list.
  const events = waiting.filter(({ trigger }) => ![INBOUND_MAIL, WEBHOOK].includes(trigger.event_type));
  // The predicate accepts every run, so only SHOWN_RUNS limits the list. toReversed makes a copy
  // and leaves the array that the records handed over in its order.
  const runs = automationRuns(store)
    .listNewest(SHOWN_RUNS, () => true)
    .toReversed();
  // When both are filled in, the address of a newcomer wins over the selected sender, as the
  // `channel-message` action looks at it first. The start of a run is cut to its first 16
  // characters, down to the minute, without converting it; the label is right only as long as
  // `created_at` is in UTC.
  return html`
    <section class="sheet" aria-labelledby="incoming">
      <div class="row">
        <div class="grow">
          <h2 id="incoming">From outside</h2>
          <p class="quiet">What comes in here starts the automations that are on and wait for it.</p>
        </div>
      </div>
      <form class="row rule" method="post">
        <input type="hidden" name="do" value="channel-message" />
        <label class="label">
          In the channel
          <select class="field" name="channel">
            ${all.map(
              ({ id, name, type }) =>
                html`<option value="${id}">${channelTypeNames[type]} · ${name}</option>`,
            )}
          </select>
        </label>
        <label class="label">
          writes
          <select class="field" name="sender">
            ${senders.map((person) => html`<option value="${person.id}">${fullName(person) ?? person.email}</option>`)}
          </select>
        </label>
        <label class="label">
          or somebody new
          <input class="field" name="newcomer" type="email" placeholder="pia@northwind.example" autocomplete="off" />
        </label>
        <label class="label grow">
          this message
          <input class="field" name="text" placeholder="@Korvel, what does the beta cost?" required autocomplete="off" />
        </label>
        <button class="button">Send</button>
      </form>
      <form class="row rule" method="post">
        <input type="hidden" name="do" value="mail" />
        <label class="label grow">
          Mail to
          <input class="field" name="to" type="email" list="mailboxes" required autocomplete="off" />
          <datalist id="mailboxes">
            ${mailboxes.map(
              ({ canvas_id }) =>
                html`<option value="${mailAddressOf(canvas_id)}">${titleOf(canvas_id)}</option>`,
            )}
          </datalist>
        </label>
        <label class="label">
          from
          <input class="field" name="from" type="email" value="jo@fjord.example" required />
        </label>
        <label class="label">
          about
          <input class="field" name="subject" autocomplete="off" />
        </label>
        <label class="label grow">
          saying
          <input class="field" name="text" required autocomplete="off" />
        </label>
        <button class="button">Send</button>
      </form>
      ${events.map(
        ({ canvas_id, trigger }) => html`
          <div class="row">
            <span class="grow">${describeEvent(trigger)} <span class="quiet">starts ${titleOf(canvas_id)}</span></span>
            ${actionButton("event", trigger.id, "Let it happen")}
          </div>
        `,
      )}
      ${runs.map(
        ({ canvas_id, created_at }) => html`
          <div class="row">
            <span class="grow">
              <a href="/m/${canvas_id}">${canvases(store).get(canvas_id)?.title ?? "Run"}</a>
              <span class="quiet">started at ${created_at.slice(0, 16).replace("T", " ")} UTC</span>
            </span>
          </div>
        `,
      )}
    </section>
  `;
}

function describeEvent({ event_type }: EventTrigger): string {
  // A trigger may name a type that isn't in `eventTypes`; its raw name is then shown, so the row
  // still says what its button sets off.
  const type = eventTypes.find((each) => each.type === event_type);
  return type ? `${type.system.label} · ${type.label}` : event_type;
}
