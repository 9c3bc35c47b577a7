/*
 * Carries out what the forms of the trial desk ask for. runTrialDeskAction picks an entry of
 * `actions` by the field `do`, waits for it and reports whether it went through. Some entries
 * change the settings of the trial through `trialDesk`, while others work on the service's records
 * or ask the desktop client to do something. An entry refuses its input by throwing, which the
 * caller sees as false.
 */
import type { DesktopAction } from "@/shared/local-service/desktop-control";
import { receiveChannelMessage, receiveEvent, receiveMail } from "../../automations/incoming";
import type { ServiceContext } from "../../context";
import { joinFromOutside } from "../../identity/join-from-outside";
import { channels } from "../../records/channels";
import { featureFlags } from "../../records/feature-flags";
import { people } from "../../records/people";
import { RELEASE_KINDS } from "../../releases/published-versions";
import { addComingMeeting } from "../../samples/coming-meeting";
import { endSession, sessions } from "../../sessions/sessions";
import { askDesktop } from "../desktop-control";
import { terminalCloseCode, trialChanges } from "../trial-changes";

/**
 * The result is ignored, but it is awaited. An action that works asynchronously has to return its
 * promise, or a later failure would go unnoticed.
 */
type Action = (service: ServiceContext, form: FormData) => unknown;

/**
 * A missing field reads the same as an empty one, so actions can't tell the two apart through this
 * helper.
 */
const text = (form: FormData, field: string) => String(form.get(field) ?? "");
const value = (form: FormData) => text(form, "value");
/** Empty fields of a form stand for "none". */
const numberOrNull = (text: FormDataEntryValue | null) => (text ? Number(text) : null);

/** What the page's forms ask for, by the name in their field `do`. */
const actions: Record<string, Action> = {
  // Anything but the exact text "true" ends the outage, including a missing value.
  outage: ({ trialDesk }, form) => trialDesk.change({ outage: value(form) === "true" }),

  speech: ({ trialDesk }, form) => trialDesk.change({ speech_outage: value(form) === "true" }),

  // An empty field becomes null, while "0" is a non-empty string and becomes the number 0. Text
  // that isn't a number turns into NaN and is left for trialChanges to judge.
  uploads: ({ trialDesk }, form) =>
    trialDesk.change(trialChanges.parse({ upload_bytes_per_second: numberOrNull(form.get("value")) })),

  assistant: ({ trialDesk }, form) =>
    trialDesk.change(trialChanges.parse({ assistant_speed: Number(value(form)) })),

  "add-rule"({ trialDesk }, form) {
    // The field holds either a number or a word. Below, "503" becomes the number 503, other text
    // stays a string, and an empty field becomes null.
    const refusal = String(form.get("refusal") ?? "");
    const rule = {
      match: String(form.get("match") ?? "").trim(),
      changes_only: form.get("which") === "changes",
      delay_ms: Number(form.get("delay_ms")),
      refusal: /^\d+$/.test(refusal) ? Number(refusal) : refusal || null,
      times: numberOrNull(form.get("times")),
    };
    // The new rule is parsed before the settings are touched, so a bad one throws and leaves the
    // present rules as they were.
    const { rules = [] } = trialChanges.parse({ rules: [rule] });
    // `change` is given the whole list, so the present rules are read and put in front of the new
    // one. Their positions matter, since `remove-rule` names a rule by its index.
    trialDesk.change({ rules: [...trialDesk.read().rules, ...rules] });
  },

  "remove-rule": ({ trialDesk }, form) =>
    trialDesk.change({ rules: trialDesk.read().rules.filter((_, index) => String(index) !== value(form)) }),

  // The code is parsed first, so one that terminalCloseCode doesn't accept throws before a
  // terminal is closed.
  terminals: ({ trialDesk }, form) => trialDesk.closeTerminals(terminalCloseCode.parse(Number(value(form)))),

  flags({ trialDesk }, form) {
    const on = new Set(form.getAll("on"));
    // Called with an empty object, featureFlags gives the values that hold without changes, and
    // only departures from them are kept. If a is on and b is off by default, ticking b alone
    // gives a: false and b: true, while ticking a alone gives an empty object.
    const changed = Object.entries(featureFlags({}))
      .filter(([handle, isOn]) => on.has(handle) !== isOn)
      .map(([handle, isOn]) => [handle, !isOn]);
    trialDesk.change({ flags: Object.fromEntries(changed) });
  },

  releases({ trialDesk }, form) {
    // An empty field stands for the version of these sources.
    const published = RELEASE_KINDS.flatMap((kind) => (text(form, kind) ? [[kind, text(form, kind)]] : []));
    // Only kinds with a filled field get this far, so clearing all the fields passes an empty
    // object.
    trialDesk.change(trialChanges.parse({ releases: Object.fromEntries(published) }));
  },

  "end-session"(service, form) {
    const session = sessions(service.store).get(value(form));
    // A session that has already ended isn't an error: nothing happens and the form still counts
    // as carried out.
    if (session) endSession(service, session);
  },

  "channel-message"(service, form) {
    const channel = channels(service.store).get(text(form, "channel"));
    if (!channel) throw new Error("There is no such channel");
    const newcomer = text(form, "newcomer");
    const sender = newcomer
      ? joinFromOutside(service, channel.organization_id, newcomer, channel.type)
      : people(service.store).get(text(form, "sender"));
    // Strangers aren't heard.
    if (!sender) return;
    // Reached only with a channel and a sender on record. An address in `newcomer` has taken
    // precedence over the selected sender, and that person joins the organization the channel
    // belongs to.
    receiveChannelMessage(service, { channel, sender, text: text(form, "text") });
  },

  mail: (service, form) =>
    receiveMail(service, {
      to: text(form, "to"),
      from: text(form, "from"),
      subject: text(form, "subject"),
      text: text(form, "text"),
    }),

  // The value is the ID of a trigger, put on the button by incomingSection.
  event: (service, form) => receiveEvent(service, value(form)),

  async meeting(service, form) {
    const person = people(service.store).get(text(form, "person"));
    if (!person) throw new Error("There is no such person");
    // The meeting has to be in place before the client is asked below, or the client would read a
    // calendar without it.
    addComingMeeting(service, person, { hasCanvas: value(form) === "with-notes" });
    // The client then reads the calendar again, unless it has only just done so.
    await askDesktop(service.store, { kind: "power", event: "unlock-screen" });
  },

  // The value is the JSON that desktopSection put on the button. Text that can't be parsed throws
  // here, before the client is asked.
  desktop: ({ store }, form) => askDesktop(store, JSON.parse(value(form)) as DesktopAction),
  "open-link": ({ store }, form) => askDesktop(store, { kind: "open", address: value(form) }),
};

/** False for a form that the page doesn't have or that was filled in wrongly. */
export async function runTrialDeskAction(service: ServiceContext, form: FormData): Promise<boolean> {
  // Without the field, this gives the text "null", which isn't the name of an action.
  const name = String(form.get("do"));
  // A plain lookup would also find what objects inherit, such as "constructor"; hasOwn limits it
  // to the entries above.
  const action = Object.hasOwn(actions, name) ? actions[name] : undefined;
  try {
    // Awaiting inside the `try` means that a rejected promise ends in the `catch` just like an
    // error thrown at once. For an unknown name nothing is called, and the next line gives false.
    await action?.(service, form);
    return action !== undefined;
  } catch {
    return false;
  }
}
