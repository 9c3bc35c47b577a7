/*
 * Seeds two canvases and the proposed changes that belong to them. The first gets one change for
 * each entry of BETA_CHANGES, the second a hundred issues that bug() derives from their index
 * alone, so each run gives the same ones. Both kinds go through sowChange, which wraps an action
 * into an item and stores it under the item's own id. The canvases are put before the changes that
 * name them, and all of it happens in one transaction.
 */
import type { ActionItemAction } from "@/api/types";
import { newItem } from "../action-items/new-item";
import type { ServiceContext } from "../context";
import { actionItems } from "../records/action-items";
import type { Store } from "../store/store";
import { type CanvasSeed, canvasId, EVERYONE, grantTo, sowCanvas } from "./canvas-seed";

export const BETA_REVIEW = canvasId("betareview");
export const BUG_ROUND = canvasId("bugground");

/**
 * The spread in the first grants copies EVERYONE before setting another level, so the shared
 * constant stays as it is for the second canvas, which uses it unchanged. The two editors get
 * grants of their own beside the general one.
 */
const CANVASES: CanvasSeed[] = [
  {
    id: BETA_REVIEW,
    title: "Beta review",
    creator_id: "user_ana",
    // Most people only read it.
    grants: [
      { ...EVERYONE, permission_level: "viewer" },
      grantTo("user_ben", "editor"),
      grantTo("user_jonas", "editor"),
    ],
    updated_at: "2026-11-09T10:30:00.000Z",
    content: `What the first two weeks of the beta have shown, and what follows from it.

- Eleven of twelve Nordic teams write every day
- Tables are what people miss most
- Weekend mail was answered late twice

Below stands what would have to change elsewhere.
`,
  },
  {
    id: BUG_ROUND,
    title: "A hundred small bugs",
    creator_id: "user_ben",
    grants: [EVERYONE],
    updated_at: "2026-11-06T16:10:00.000Z",
    content: "Everything that came up in the bug round, each as an issue to open.\n",
  },
];

const LINEAR = "https://linear.example/northwind";

/**
 * The actions take from this what they need: the new issue uses it whole, the document adds a
 * colour and an icon, and the two project updates read only the link.
 */
const SPRING = { id: "project_spring", name: "Spring launch", url: `${LINEAR}/project/spring` };

const TABLES_ISSUE = {
  title: "Cells can't be merged",
  description: "People copy tables from elsewhere and lose the merged cells.",
  team_with_properties: { team_key: "EDT", state: "Todo", labels: ["Tables", "Improvement"] },
  priority: "medium",
  assigned_to: "jonas.weber@northwind.example",
  project: { id: "project_tables", name: "Better tables", url: `${LINEAR}/project/tables` },
  due_date: "2027-01-22",
};

/** By the end of their ids. */
export const BETA_CHANGES: Readonly<Record<string, ActionItemAction>> = {
  new_issue: {
    type: "issue_create",
    title: "Answer support mail on weekends",
    description:
      "Two mails waited from Friday to Monday.\n\n- Somebody is on duty each weekend\n- The channel's topic says who",
    team_with_properties: { team_key: "PLT", state: "Todo", labels: ["Improvement"] },
    project: SPRING,
    priority: "high",
    assigned_to: "ben.okafor@northwind.example",
    due_date: "2027-01-15",
  },
  changed_issue: {
    type: "issue_update",
    ...TABLES_ISSUE,
    priority: "urgent",
    team_with_properties: { ...TABLES_ISSUE.team_with_properties, state: "In Progress" },
    issue_reference: {
      ...TABLES_ISSUE,
      identifier: "EDT-231",
      url: `${LINEAR}/issue/EDT-231`,
      team: { key: "EDT" },
      state: "Todo",
    },
  },
  comment: {
    type: "issue_comment",
    issue_reference: {
      identifier: "PLT-198",
      title: "Old importer: keep for a month?",
      url: `${LINEAR}/issue/PLT-198`,
    },
    comment: "Three of the twelve teams still use it. **A month is enough** if each of them gets a date.",
  },
  customer_request: {
    type: "linear_customer_request_upsert",
    customer: { id: "customer_fjord", name: "Fjord Logistics", url: `${LINEAR}/customer/fjord` },
    issue_or_project: {
      id: "project_offline",
      title: "Work without a connection",
      url: `${LINEAR}/project/offline`,
    },
    body: "Their drivers write on the road, where there is no connection for hours.",
    important: true,
  },
  document: {
    type: "linear_document_create",
    title: "What the beta taught us",
    content: "## In short\n\nPeople stay when the first canvas is made within a day.",
    project: { ...SPRING, color: "#5e6ad2", icon: "Cube" },
  },
  changed_document: {
    type: "linear_document_update",
    document: {
      title: "Launch checklist",
      url: `${LINEAR}/document/launch-checklist`,
      content: "- [ ] Texts read by a native speaker\n- [ ] The way back is tried out",
    },
    title: "Launch checklist",
    content:
      "- [x] Texts read by a native speaker\n- [ ] Support on weekends\n- [ ] The way back is tried out",
  },
  initiative: {
    type: "linear_initiative_create",
    name: "Tables people like",
    description: "Everything that keeps teams in their spreadsheets",
    content: "Merged cells first, then sums.",
    owner_email: "freya.jensen@northwind.example",
    target_date: "2027-04-30",
  },
  changed_initiative: {
    type: "linear_initiative_update",
    initiative: {
      name: "Grow in the Nordics",
      description: "Twelve teams by spring",
      content: "The twelve teams of the beta come first.",
      url: `${LINEAR}/initiative/grow`,
      owner_email: "freya.jensen@northwind.example",
      target_date: "2027-03-31",
    },
    name: "Grow in the Nordics",
    description: "Forty teams by summer",
    content: "The twelve teams of the beta bring the next ones.",
    target_date: "2027-06-30",
  },
  project_details: {
    type: "linear_project_update",
    project: {
      name: "Spring launch",
      description: "Open to everybody on 18 April",
      content: "The beta ends when the launch begins.",
      url: SPRING.url,
    },
    name: "Spring launch",
    description: "Open to everybody on 11 April",
    content: "The beta ends a week earlier than planned.",
  },
  project_post: {
    type: "linear_project_update_post",
    project: { name: "Spring launch", url: SPRING.url },
    body: "Eleven of twelve teams write every day. Weekend support is the one thing that can delay us.",
    health: "at_risk",
  },
  project: {
    type: "linear_project_upsert",
    name: "Support on weekends",
    description: "Nobody waits until Monday",
    content: "A rota, a phone number and a way to hand over.",
    team_keys: ["PLT"],
    priority: "high",
    lead_email: "rafael.costa@northwind.example",
    start_date: "2027-01-11",
    target_date: "2027-02-26",
    member_emails: ["samuel.osei@northwind.example", "zoe.papadakis@northwind.example"],
    labels: ["Customer request"],
    initiatives: ["Grow in the Nordics"],
  },
  changed_project: {
    type: "linear_project_upsert",
    project_reference: {
      id: "project_tables",
      name: "Better tables",
      description: "Tables as people know them",
      content: "Cells can be merged.",
      priority: "medium",
      url: `${LINEAR}/project/tables`,
    },
    name: "Better tables",
    description: "Tables as people know them",
    content: "Cells can be merged, and columns have sums.",
    team_keys: ["EDT", "DES"],
    priority: "high",
    lead_email: "jonas.weber@northwind.example",
    start_date: "2027-01-11",
    target_date: "2027-03-12",
    member_emails: [],
    labels: [],
    initiatives: [],
  },
  workspace_change: {
    type: "google_workspace_apply_change",
    system_name: "Google Docs",
    system_url: "https://docs.example",
    ref: "https://docs.example/document/launch-letter",
    ref_label: "Launch letter",
    instructions: "Replace the second paragraph and keep its tone.",
    diff_from: "The beta opens in March for forty teams.",
    diff_to: "The beta has opened for twelve teams in the Nordics. The next ones follow on **21 March**.",
  },
  tool_change: {
    type: "mcp_apply_change",
    mcp_server_name: "Helpdesk",
    ref: "https://helpdesk.example/articles/hours",
    ref_label: "Opening hours",
    instructions: "Change the hours and leave the phone number as it is.",
    diff_from: "We answer from Monday to Friday.",
    diff_to: "We answer every day. On weekends it can take four hours.",
  },
  locked_change: {
    type: "mcp_apply_change",
    mcp_server_name: "Helpdesk",
    ref: "https://helpdesk.example/articles/prices/locked",
    ref_label: "Prices",
    instructions: "Add the price for small teams. Somebody may be writing there at the moment.",
    diff_from: "Ask us for a price.",
    diff_to: "A team of five pays as little as one person does elsewhere.",
  },
  tool_call: {
    type: "mcp_tool_call",
    mcp_server_name: "Helpdesk",
    tool_name: "create_shift",
    tool_title: "Create a shift",
    title: "Put Rafael on duty for the first weekend",
    arguments: {
      person: "Rafael Costa",
      hours: 5,
      channel: "mail",
      notify: true,
      note: "",
      days: ["Sat", "Sun"],
    },
    argument_fields: [
      argument("person", "Person", "text", { required: true }),
      argument("hours", "Hours", "number"),
      argument("channel", "Channel", "enum", { options: ["mail", "phone", "chat"] }),
      argument("notify", "Tell the team", "boolean"),
      argument("note", "Note", "multiline"),
      argument("days", "Days", "json", { editable: false }),
    ],
  },
  withdrawn: {
    type: "deprecated_redacted",
    original_action_title: "New issue: Spanish texts",
    reason: "The texts were finished before anybody decided on this.",
  },
  unknown: {
    type: "warehouse_order",
    article: "Stickers for the launch",
    amount: 400,
  },
};

/**
 * The text changes with each index, while a place stays for five in a row. Together they make 25
 * titles.
 */
const BUGS = [
  "Menu closes too early",
  "Date shows yesterday",
  "Scroll jumps after a paste",
  "Name is cut off",
  "Icon is missing in the dark",
] as const;
const PLACES = ["the sidebar", "a table", "the search", "a long canvas", "the settings"] as const;
/**
 * Four teams against 25 titles: the two numbers share no factor, so no pair of title and team
 * comes twice within 100 issues. With five teams each text would always go to the same team.
 */
const TEAMS = ["EDT", "DSK", "SRC", "DES"] as const;
const BUG_COUNT = 100;

/** Proposed changes to try cards on: one of each kind, and a canvas with very many. */
export function seedProposedChanges({ store }: ServiceContext): void {
  store.transaction(() => {
    for (const canvas of CANVASES) sowCanvas(store, canvas);
    // The key becomes the end of the id: new_issue gives action_item_new_issue.
    for (const [name, action] of Object.entries(BETA_CHANGES)) sowChange(store, BETA_REVIEW, name, action);
    for (let index = 0; index < BUG_COUNT; index++) sowChange(store, BUG_ROUND, `bug_${index}`, bug(index));
  });
}

/**
 * Stores one proposed change for a canvas. The canvas isn't part of the id, so a name may be used
 * only once across both canvases; a key called bug_0 in BETA_CHANGES would share its id with the
 * first of the bugs.
 */
function sowChange(store: Store, canvas: string, name: string, action: ActionItemAction): void {
  const item = newItem(`action_item_${name}`, action, "2026-11-09T10:30:00.000Z");
  // The record takes its id from the item, so the two can't differ.
  actionItems(store).put({ id: item.id, canvas_id: canvas, chat_id: null, item });
}

/**
 * Derives an issue from its index with nothing random. Index 37 gives text 37 % 5 = 2 and place 7
 * % 5 = 2, so "Scroll jumps after a paste in the search". It was seen 1 + 37 % 7 = 3 times, goes
 * to team 37 % 4 = 1, which is DSK, and is low, as only every tenth index, beginning with 0, is
 * high.
 */
function bug(index: number): ActionItemAction {
  // Dividing by the number of texts moves on by one place after each full round of them; the plain
  // index would tie each text to a single place.
  const place = PLACES[Math.floor(index / BUGS.length) % PLACES.length];
  return {
    type: "issue_create",
    title: `${BUGS[index % BUGS.length]} in ${place}`,
    description: `Seen ${1 + (index % 7)} times in the bug round.`,
    team_with_properties: { team_key: TEAMS[index % TEAMS.length], state: "Backlog", labels: ["Bug"] },
    priority: index % 10 === 0 ? "high" : "low",
  };
}

/**
 * Describes one argument of the tool call; the key is the name under which its value stands in
 * arguments. The defaults come before the spread, so whatever more names wins: person turns
 * required on, days turns editable off, channel brings its options, and hours keeps all three
 * defaults.
 */
function argument(key: string, label: string, kind: string, more: object = {}) {
  return { key, label, kind, required: false, editable: true, options: null, ...more };
}
