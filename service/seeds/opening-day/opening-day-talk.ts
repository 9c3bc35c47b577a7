/*
 * Composes the conversation about opening day as an ordered list of steps, messages mixed with
 * events. It writes nothing itself: the files, canvas versions and action item are made beforehand
 * and passed in, and the steps point to them by id. Steps carry neither a time nor an id of their
 * own, because the caller derives both from the position in the list. The texts also lean on each
 * other, since later remarks quote earlier answers and cite the same numbers.
 */
import type { ChatEventData, ChatFileEvent } from "@/api/types";
import type { CanvasVersion } from "../../documents/versions";
import type { StoredFile } from "../../files/files";
import type { ActionItemRecord } from "../../records/action-items";
import type { MessageEntry, StoredBlock } from "../../records/chat-log";
import { canvasId } from "../canvas-seed";
import type { OpeningDayFiles } from "./opening-day-files";

/** A message, or something else that happened. */
export type Step = (Pick<MessageEntry, "role" | "content"> & Partial<MessageEntry>) | ChatEventData;

interface Things {
  readonly files: OpeningDayFiles;
  /**
   * Oldest first, as the steps for them are made in this order.
   */
  readonly versions: readonly CanvasVersion[];
  /**
   * The stored record, whose id and item are both used, so that the step in the chat agrees with
   * what the store holds.
   */
  readonly change: ActionItemRecord;
  /** The canvas attachment of the welcome speech. */
  readonly speechId: string;
}

const text = (words: string): StoredBlock => ({ type: "text", text: words });
/**
 * Names the sender on the message itself. Assistant and tool messages leave user_id out and get
 * null from the caller.
 */
const person = (user_id: string, ...content: StoredBlock[]): Step => ({ role: "user", user_id, content });
/**
 * Names the same model for all of these messages. It is also the replacement in the model_fallback
 * step, so the messages after that step agree with it.
 */
const korvel = (...content: StoredBlock[]): Step => ({
  role: "assistant",
  model: "korvel-balanced",
  content,
});
const file = ({ id }: StoredFile): StoredBlock => ({ type: "file", file_id: id });

/**
 * The numbers carry the story: 24 guests take the 24 seats, and the two who wait make 26, which is
 * why the answer later speaks of two people standing. Change them here, in the thinking, in the
 * answers and in the canvas text together.
 */
const PAYLOAD = JSON.stringify({
  event: "registration.closed",
  guests: 24,
  waiting: ["Noor Haddad", "Lee Moss"],
  venue: { name: "Old harbour hall", seats: 24 },
});

/**
 * The cited words repeat the result of the web_fetch call exactly, so the citation matches what
 * the tool returned.
 */
const CITATIONS = [
  {
    document_title: "Old harbour hall",
    document_url_with_citation: "https://northwind.example/venues/harbour",
    cited_text: "24 seats and standing room for ten",
  },
];

/**
 * Form fields are tags within the Markdown text, closed by a field of type submit. Ben's next
 * message, "Ana does.", answers the question asked here.
 */
const FIRST_FORM = `Before I write to the guests:

<korvel component="prompt" type="text" question="Who signs the letter?"></korvel>
<korvel component="prompt" type="submit"></korvel>`;

const CARDS = `I would know more with your issues and your calendar at hand.

<korvel component="connection" type="linear"></korvel>
<korvel component="connection" type="google_calendar"></korvel>

Kim speaks at eleven and could read along:

<korvel component="invite" email="kim.larsen@northwind.example" name="Kim Larsen"></korvel>
<korvel component="invite" email="lee.moss@northwind.example"></korvel>

If something bothers you, tell those who build this.

<korvel component="feedback"></korvel>
<korvel component="support"></korvel>

<korvel component="seating_plan"></korvel>`;

/**
 * One question for each of several kinds of field, with a single submit at the end. The schedule
 * starts from a recurrence rule that means every Monday and Thursday.
 */
const LAST_FORM = `I can remind everybody until then. Tell me how:

<korvel component="prompt" type="text" question="What should the reminder say?"></korvel>
<korvel component="prompt" type="schedule" question="When should it come?" rrule_expression="FREQ=WEEKLY;BYDAY=MO,TH"></korvel>
<korvel component="prompt" type="slack_channel" question="Which channels should read it?"></korvel>
<korvel component="prompt" type="microsoft_teams_channel" question="And which teams?"></korvel>
<korvel component="prompt" type="discord_channel" question="Do guests read along somewhere?"></korvel>
<korvel component="prompt" type="github_repo" question="Where is the page of the event kept?"></korvel>
<korvel component="prompt" type="linear_team" question="Who gets what is left to do?"></korvel>
<korvel component="prompt" type="submit"></korvel>`;

/** One of everything that can stand in a chat. */
export function openingDayTalk({ files, versions, change, speechId }: Things): Step[] {
  // Turns a stored version into the step that shows it, taking id and number from the record, so
  // the chat follows however many versions are passed in.
  const noteVersion = ({ id, version }: CanvasVersion): Step => ({
    type: "attachment",
    attachment: { type: "canvas_history", history_id: id, version },
  });
  // Shared by two of Ben's remarks, one on a region of page 1 and one on a range of lines. The
  // literal type is kept by "as const", which the union of blocks needs.
  const about = { type: "file_annotation", file_id: files.programme.id } as const;

  // Order matters in several places. The tool result follows the call it answers, and both carry
  // the id call_hall. Ben's remark on the chat selects "two of them standing", words that must
  // occur in the assistant's earlier answer. With two versions there are 30 steps, and putting a
  // new one in the middle shifts the ids and times of all that follow.
  return [
    person(
      "user_ana",
      { type: "trigger_context", kind: "webhook", payload: PAYLOAD },
      { type: "run_workflow", prompt_context: "Plan opening day as soon as everybody has registered." },
    ),
    korvel(
      { type: "thinking", thinking: "Twenty-four guests, twenty-four seats. The waiting list has to stand." },
      {
        type: "tool_use",
        id: "call_hall",
        name: "web_fetch",
        input: { tool_caption: "Looking up the hall" },
      },
    ),
    {
      role: "tool",
      content: [
        {
          type: "tool_result",
          tool_use_id: "call_hall",
          name: "web_fetch",
          content: [{ type: "text", text: "24 seats and standing room for ten" }],
          is_error: false,
        },
      ],
    },
    korvel({ type: "text", text: "Everybody fits in, two of them standing.", citations: CITATIONS }),
    ...versions.map(noteVersion),
    korvel(text("The plan stands in the canvas.")),

    person(
      "user_ana",
      text("Here is what we have so far."),
      ...[files.programme, files.stage, files.film, files.guests, files.seats].map(file),
    ),
    person(
      "user_ben",
      text("Three things about the programme."),
      {
        ...about,
        body: "Doors open an hour earlier.",
        target: { type: "pdf_region", page_number: 1 },
        screenshot_file_id: files.markedPage.id,
      },
      {
        type: "file_annotation",
        file_id: files.guests.id,
        body: "Tom comes after all.",
        target: { type: "spreadsheet_cell", cell_label: "C4" },
        screenshot_file_id: files.markedCell.id,
      },
      { ...about, body: "Who says welcome?", target: { type: "text_range", start_line: 2, end_line: 3 } },
      {
        type: "chat_message_annotation",
        body: "Do they get a chair later?",
        target: { type: "chat_message", selected_text: "two of them standing" },
      },
    ),
    person(
      "user_ana",
      text("And these belong to it."),
      { type: "feed_item", feed_item_id: "feed_launch_0" },
      { type: "skill", canvas_id: canvasId("skilltone"), skill_name: "Tone of voice" },
      file(files.stage),
    ),

    { type: "context_compaction_complete", summary: "Opening day has **24 guests**. Ana and Ben plan it." },
    korvel(text("I wrote the welcome speech, and a shorter one.")),
    shown(files.welcome, { action: "created", canvas_attachment_id: speechId, canvas_attachment_version: 1 }),
    korvel(text("In a sentence:")),
    shown(files.shortWelcome, { action: "created" }),
    korvel(text("The logs of the rehearsal, just small enough for one archive:")),
    ...files.justFitting.map((each) => shown(each)),
    korvel(text("Those of the cameras are a little too large for it:")),
    ...files.tooLarge.map((each) => shown(each)),

    { type: "model_fallback", failed_model: "korvel-deep", replacement_model: "korvel-balanced" },
    korvel(text("One issue should be settled before the doors open.")),
    {
      type: "action_item_upsert",
      action_item_id: change.id,
      data: JSON.stringify(change.item),
      display_location: "chat",
    },
    korvel(text(FIRST_FORM)),
    person("user_ben", text("Ana does.")),
    korvel(text(CARDS)),
    person("user_ana", text("What else do you need from us?")),
    korvel(text(LAST_FORM)),
  ];
}

/**
 * Describes a stored file as an event in the chat. Name, type and size are copied from the record,
 * so the record must already have its final size, which matters for the stretched logs.
 */
function shown({ id, filename, content_type, size }: StoredFile, more: Partial<ChatFileEvent> = {}): Step {
  const author = { name: "Korvel" };
  // The extras come last and can replace the default action: the two welcome texts pass "created",
  // while the logs keep "displayed". The longer speech also passes its canvas attachment and
  // version.
  return {
    type: "file_display",
    file_id: id,
    filename,
    content_type,
    size,
    action: "displayed",
    author,
    ...more,
  };
}
