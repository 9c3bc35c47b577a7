import type { Turn } from "../turn";

/** Answers with a form, for trying what people can be asked for. */
export const askForDetails = (turn: Turn) =>
  turn.say(`I can send a summary every week. Tell me a little more:

<korvel component="prompt" type="text" question="What should the summary be about?"></korvel>
<korvel component="prompt" type="schedule" question="When should it come?" rrule_expression="FREQ=WEEKLY;BYDAY=MO"></korvel>
<korvel component="prompt" type="slack_channel" question="Where should it go?"></korvel>
<korvel component="prompt" type="submit"></korvel>`);

/** Cards that lead out of the chat. */
export const offerConnection = (turn: Turn) =>
  turn.say(`I would know more with your issues at hand.

<korvel component="connection" type="linear"></korvel>

Kim starts with you next week and could help with the dates:

<korvel component="invite" email="kim.larsen@northwind.example" name="Kim Larsen"></korvel>

And if something bothers you, write to those who build this.

<korvel component="feedback"></korvel>`);

/** For somebody new: what can be done here, with the first step of each. */
export const showAround = (turn: Turn) =>
  turn.say(`Welcome to Korvel! I can't see any activity of yours yet, so here is where most people begin:

- **Write together.** With this chat comes a canvas that we both write in. Say “draft an agenda”, and I begin one.
- **Notes of meetings.** [Meetings](${turn.service.address}/meetings) shows what comes next and takes the notes, once it knows your calendar:

<korvel component="connection" type="google_calendar"></korvel>

- **Work that repeats.** An [automation](${turn.service.address}/agents) does it by itself, every Monday or whenever something happens.
- **Colleagues.** Press “Share” above to have somebody join you here.

What are you working on this week?`);
