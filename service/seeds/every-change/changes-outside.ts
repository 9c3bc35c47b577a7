/*
 * Builds sample proposals for changes that land in other systems, such as issues, mails, calendar
 * events, chat messages and documents. Constants such as IMPORTER_ISSUE and MEETING_NOW hold a
 * thing as it stands before the change, and a form points to them through a reference field, so
 * old and new state travel together. changesOutside takes a file that its caller has already
 * stored and returns a table from change type to one or more forms. The forms leave out their
 * type, because everyChange adds it from the key. Totals are written by hand and must fit their
 * parts: the pull request's 107 added lines are 64 + 41 + 2, its 13 deleted ones 12 + 0 + 1.
 */
import type { ActionItemAction, ActionItemFile, ActionItemType } from "@/api/types";

/** What a change says beside its type. */
export type Fields = Omit<ActionItemAction, "type">;

/** What a kind of change says, in each form that its card takes. */
export type Forms = readonly [Fields, ...Fields[]];

/**
 * Has no slash at the end, because the templates that use it begin their own part with one.
 */
const GITHUB = "https://github.example/northwind";
/**
 * Both the channel's url and the url of the message in slack_reaction start from here, so the
 * message stays below the path of its channel.
 */
const SLACK = "https://northwind.slack.example/archives";

/**
 * The issue before any change. The first form of github_issue_update differs from it in title,
 * description, assignees (one more) and labels (one more), while state and issue_type stay equal.
 * If you edit a value here, compare it with that form, or a difference that the form is meant to
 * show may vanish. The comment form refers to the same issue.
 */
const IMPORTER_ISSUE = {
  identifier: "northwind/importer#418",
  number: 418,
  repo: "northwind/importer",
  url: `${GITHUB}/importer/issues/418`,
  title: "Old plans lose their tables",
  description: "Plans from before 2020 come in without their tables.\n\nSeen with three teams of the beta.",
  state: "open",
  assignees: ["ben-okafor"],
  labels: ["bug"],
  issue_type: "Bug",
};

/**
 * Stands in for an issue as well as for a pull request: the second form of github_issue_update
 * passes it as issue_reference, the review as pull_request_reference and the thread reply as
 * pr_reference. Unlike IMPORTER_ISSUE it carries a type and requested_reviewers. Its url is also
 * the stem of the discussion links, which add a fragment to it, so it must not have a fragment of
 * its own.
 */
const IMPORTER_REQUEST = {
  identifier: "northwind/importer#482",
  number: 482,
  repo: "northwind/importer",
  type: "pull_request",
  url: `${GITHUB}/importer/pull/482`,
  title: "Read plans of the old importer",
  description: "Reads the old format again.",
  state: "open",
  assignees: ["freya-jensen"],
  requested_reviewers: ["jonas-weber"],
  labels: ["parser"],
  issue_type: null,
};

/**
 * One mail serves Gmail and Outlook kinds alike. The reply in gmail_message takes just its address
 * and url, while the label update and the move embed the whole record. The subject of that reply
 * repeats the title by hand, so a new title has to be changed there too.
 */
const LATE_MAIL = {
  id: "message_late",
  title: "May we start two weeks later?",
  url: "https://mail.example/message/late",
  from_name: "Marta Lindqvist",
  from_address: "marta@fjord-logistics.example",
  body_preview:
    "Hello Ana, half of our drivers are on leave until the 20th. Could our team join the beta on 28 March instead? We would love to bring everybody at once.",
};

/**
 * Shared by the Slack message and the reaction, so both point to the same channel and team.
 */
const SLACK_CHANNEL = {
  id: "slack_channel_beta",
  title: "beta",
  url: `${SLACK}/beta`,
  slack_team: { id: "slack_northwind", name: "Northwind" },
};

/**
 * The event as proposed, not as it stands. Alone it is a new event; together with event_reference
 * it is a change to an existing one. It is spread into both forms of google_calendar_event, into
 * the scheduling form and into the Outlook event, so an edit here reaches all four. The times
 * carry their offset: 10:00 at +01:00 is 09:00 UTC.
 */
const MEETING = {
  title: "Beta: first look at the numbers",
  start: "2027-01-19T10:00:00+01:00",
  end: "2027-01-19T10:30:00+01:00",
  guest_emails: ["ben.okafor@northwind.example", "freya.jensen@northwind.example"],
  description: "What the first week has shown.",
  recur: null,
};

/**
 * The same event before the change. MEETING is spread first so that the fields below replace its
 * values; with the spread at the end, the old state would equal the proposal. Only recur is taken
 * over unchanged. Against this, MEETING moves the event from 18 to 19 January, cuts it from an
 * hour to 30 minutes, adds a guest and fills the empty description. The Outlook form also changes
 * the location, from Room Fjord to Room Lagoon.
 */
const MEETING_NOW = {
  ...MEETING,
  title: "Beta numbers",
  guest_emails: ["ben.okafor@northwind.example"],
  start: "2027-01-18T15:00:00+01:00",
  end: "2027-01-18T16:00:00+01:00",
  description: "",
  location: "Room Fjord",
  url: "https://calendar.example/event/beta-numbers",
};

/**
 * A repeating event, for the deletion with the scope "series"; the deletions with the scope
 * "event" use MEETING_NOW, whose recur is null. The rule names the five weekdays and sets neither
 * a count nor a last day, so the series is open-ended. Its start, 4 January 2027, is a Monday and
 * thus one of the days in the rule.
 */
const SERIES = {
  title: "Daily call of the launch",
  start: "2027-01-04T09:00:00+01:00",
  end: "2027-01-04T09:15:00+01:00",
  recur: "RRULE:FREQ=WEEKLY;BYDAY=MO,TU,WE,TH,FR",
  url: "https://calendar.example/event/daily-call",
};

/**
 * Plays two parts in google_tasks_task: the first form proposes it as a new task, the second
 * refers to it as the old state. That second form changes title, notes and list and moves the due
 * day from 8 to 6 January, but keeps the status. The deletion refers to a copy with another title,
 * so this object itself stays as it is.
 */
const TASK = {
  title: "Send the late teams their date",
  notes: "Three teams asked for a later start.",
  due: "2027-01-08",
  status: "needsAction",
  task_list: { id: "tasks_my_tasks", title: "My tasks" },
};

/**
 * Picks types out of ActionItemType by the shape of their names. The mail pattern needs "mail_"
 * somewhere in the name, so it takes in gmail_message, outlook_mail_message_move and email_draft
 * alike. Because changesOutside returns a Record over these names, a new type in ActionItemType
 * that fits a pattern stops the code from compiling until it has a form below.
 */
type OutsideType = Extract<
  ActionItemType,
  | `github_${string}`
  | `${string}mail_${string}`
  | `${string}calendar_event${string}`
  | `google_tasks_${string}`
>;

/**
 * These names share no prefix that a pattern could catch, so they are listed by hand. A new kind
 * of message is not noticed here by itself: it needs a line in this union and a form in the table.
 * Nor is the spelling checked against ActionItemType at this place, and everyChange looks forms up
 * by the keys of changeKinds, so a form under a misspelt name would never be used.
 */
type MessageType =
  | "slack_message"
  | "slack_reaction"
  | "discord_message"
  | "microsoft_teams_message"
  | "telegram_message"
  | "figma_comment";

/**
 * Listed by hand like the messages. The two uploads carry the file itself, while the two creations
 * carry a name and their content as text.
 */
type DocumentType =
  "google_document_create" | "google_drive_file_upload" | "word_document_create" | "onedrive_file_upload";

/**
 * Also a list by hand. Each of these has a single form, and none of them takes the file along.
 */
type AgentType = "cursor_agent_launch" | "cursor_agent_follow_up" | "coding_agent_launch" | "lovable_build";

/** Changes that go to other systems. Some of them carry a file. */
export function changesOutside(
  file: ActionItemFile,
): Readonly<Record<OutsideType | MessageType | DocumentType | AgentType, Forms>> {
  // Names the same file twice, as a record in files and by its id in file_ids, and the two must
  // agree. It is spread into the Gmail, Slack and Telegram messages, which therefore share these
  // two arrays: changing an array in place through one form would change it in the others. The two
  // upload kinds don't use it, since their fields are the singular file and file_id.
  const withFile = { files: [file], file_ids: [file.id] };
  return {
    github_pull_request_create: [
      {
        repo: "northwind/importer",
        base_branch: "main",
        head_branch: "fix/tables-#418",
        pr_title: "Keep the tables of old plans",
        pr_description:
          "Plans from before 2020 mark a table's rows differently.\n\n- Reads both marks\n- Says which file it gave up on",
        files_changed: [
          { filename: "src/read/tables.ts", lines_added: 64, lines_deleted: 12 },
          { filename: "src/read/tables.test.ts", lines_added: 41, lines_deleted: 0 },
          { filename: "README.md", lines_added: 2, lines_deleted: 1 },
        ],
        lines_added: 107,
        lines_deleted: 13,
        reviewers: ["freya-jensen"],
      },
    ],
    github_issue_create: [
      {
        repo: "northwind/website",
        title: "Say on the first page when the beta opens",
        description: "People ask support for the date. It is **14 March**.",
        assignees: ["chloe-martin"],
        labels: ["landing page"],
        issue_type: "Task",
      },
    ],
    github_issue_update: [
      {
        title: "Plans from before 2020 lose their tables",
        description:
          "Plans from before 2020 come in without their tables.\n\nSeen with five teams of the beta. The fix stands in #482.",
        state: "open",
        assignees: ["ben-okafor", "freya-jensen"],
        labels: ["bug", "parser"],
        issue_type: "Bug",
        issue_reference: IMPORTER_ISSUE,
      },
      {
        ...{ title: IMPORTER_REQUEST.title, description: "Reads the old format again, tables included." },
        ...{ state: "open", assignees: ["freya-jensen"], labels: ["parser"], issue_type: null },
        requested_reviewers: ["jonas-weber", "ben-okafor"],
        issue_reference: IMPORTER_REQUEST,
      },
    ],
    github_issue_comment: [
      {
        issue_reference: IMPORTER_ISSUE,
        comment: "Two more teams have it. One of their files is attached to the *Launch plan*.",
      },
    ],
    github_pull_request_review: [
      {
        pull_request_reference: IMPORTER_REQUEST,
        review_status: "REQUEST_CHANGES",
        review_message: "Reads well. Two places can still lose a row.",
        inline_comments: [
          {
            path: "src/read/tables.ts",
            line: 48,
            side: "RIGHT",
            comment: "An empty last row is dropped here.",
            url: `${IMPORTER_REQUEST.url}#discussion_r1`,
          },
          {
            path: "src/read/marks.ts",
            line: 12,
            side: "LEFT",
            comment: "Why does this check go? Plans of 2019 still need it.",
          },
        ],
      },
    ],
    github_review_thread_reply: [
      {
        pr_reference: IMPORTER_REQUEST,
        review_thread_reference: {
          url: `${IMPORTER_REQUEST.url}#discussion_r2`,
          author: "jonas-weber",
          body: "Should a broken file stop the whole import?\nI would rather skip it.",
        },
        comment: "Skipped, and named at the end. I've added a test for it.",
      },
    ],
    gmail_message: [
      {
        to: [LATE_MAIL.from_address],
        cc: ["ben.okafor@northwind.example"],
        bcc: [],
        subject: "Re: May we start two weeks later?",
        body: "Hello Marta,\n\n**28 March** is yours. You'll find what to prepare in the attached note.\n\nAna",
        reply_to_message: { url: LATE_MAIL.url },
        draft: false,
        ...withFile,
      },
    ],
    outlook_mail_message: [
      {
        to: ["board@northwind.example"],
        cc: [],
        bcc: [],
        subject: "The beta after two weeks",
        body: "Eleven of twelve teams write every day.\n\n- Tables are what people miss most\n- Support on weekends begins in January",
        draft: false,
      },
    ],
    email_draft: [
      {
        to: ["press@kestrel-air.example"],
        cc: [],
        bcc: [],
        subject: "Your question about our prices",
        body: "Hello,\n\na team of five pays as little as one person does elsewhere.\n\nChloé",
      },
    ],
    gmail_label_create: [{ name: "Beta teams" }],
    gmail_labels_update: [
      { message: LATE_MAIL, remove_labels: ["Waiting"], add_labels: ["Customers", "Launch"] },
    ],
    outlook_mail_message_move: [
      {
        message: LATE_MAIL,
        original_folder: { title: "Inbox" },
        destination_folder: {
          id: "outlook_customers",
          title: "Customers",
          url: "https://outlook.example/customers",
        },
      },
    ],
    google_calendar_event: [MEETING, { ...MEETING, event_reference: MEETING_NOW }],
    google_calendar_event_schedule: [{ ...MEETING, title: "Find an hour for the price list" }],
    google_calendar_event_delete: [
      { delete_scope: "series", event_reference: SERIES },
      { delete_scope: "event", event_reference: MEETING_NOW },
    ],
    outlook_calendar_event: [{ ...MEETING, location: "Room Lagoon", event_reference: MEETING_NOW }],
    outlook_calendar_event_delete: [{ delete_scope: "event", event_reference: MEETING_NOW }],
    google_tasks_task: [
      TASK,
      {
        title: "Send the late teams their date and the note",
        notes: "Five teams asked for a later start.\nThe note lies beside the launch plan.",
        due: "2027-01-06",
        status: "needsAction",
        task_list: { id: "tasks_launch", title: "Launch" },
        task_reference: TASK,
      },
    ],
    google_tasks_task_delete: [{ task_reference: { ...TASK, title: "Book the room for the old date" } }],
    slack_message: [
      {
        message: "The beta opens on *14 March*. Who can look after the mailbox on the first weekend?",
        channel: SLACK_CHANNEL,
        ...withFile,
      },
    ],
    slack_reaction: [
      { reaction: "tada", remove: false, channel: SLACK_CHANNEL, message: { url: `${SLACK}/beta/p1` } },
    ],
    discord_message: [
      {
        message: "Thank you for all your reports! The fix is on its way.",
        channel: { id: "discord_early", title: "early-birds", url: "https://discord.example/early-birds" },
      },
    ],
    microsoft_teams_message: [
      {
        message: "The numbers of the first week are in the launch plan.",
        channel: { id: "teams_partners", title: "Partners", url: "https://teams.example/partners" },
        thread: { url: "https://teams.example/partners/1" },
      },
    ],
    telegram_message: [
      { message: "We open on 14 March. See you there!", target_title: "Northwind friends", ...withFile },
    ],
    figma_comment: [
      {
        message: "The button says “Join”, the mail says “Take part”. Let's take **Join**.",
        parent_comment: { url: "https://figma.example/file/invitation?comment=7" },
        node: { url: "https://figma.example/file/invitation?node=3" },
        file: { url: "https://figma.example/file/invitation" },
      },
    ],
    google_document_create: [
      {
        name: "Letter to the first forty teams",
        content: "## You are in\n\nThe beta opens on **14 March**.",
        folder: {
          id: "drive_launch_material",
          title: "Launch material",
          url: "https://drive.example/launch",
        },
      },
    ],
    google_drive_file_upload: [{ file, file_id: file.id, folder: null }],
    word_document_create: [
      { name: "Contract of the beta", content: "The beta costs nothing until **30 June**.", folder: null },
    ],
    onedrive_file_upload: [
      {
        name: "Note to the board.md",
        file,
        file_id: file.id,
        folder: {
          id: "onedrive_shared_with_the_board",
          title: "Shared with the board",
          url: "https://onedrive.example/board",
        },
      },
    ],
    cursor_agent_launch: [
      {
        repo: "northwind/website",
        prompt: "Show the opening day on the first page, in the visitor's language.",
        auto_create_pr: true,
      },
    ],
    cursor_agent_follow_up: [{ prompt: "The Spanish text is too long for a phone. Please shorten it." }],
    coding_agent_launch: [
      {
        repos: ["northwind/importer", "northwind/status-page"],
        task: "Count the files that the importer refuses, and show the number on the status page.",
      },
    ],
    lovable_build: [
      {
        prompt: "A small page on which beta teams choose the day they start.",
        image_urls: [
          "https://northwind.example/press/colours.png",
          "https://northwind.example/press/logo.png",
        ],
      },
    ],
  };
}
