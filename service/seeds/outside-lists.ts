/*
 * Fills the store with what can be picked from in outside tools: teams, labels, folders, issues
 * and the like. LISTS maps a path such as linear/teams to its entries, and small builders derive
 * keys and links so that the entries stay short. An entry may name parents by their keys, as a
 * cycle names its team and a milestone its project. On seeding, each entry becomes one record that
 * holds the parents apart from the option itself.
 */
import type { ResourceOption } from "@/api/types";
import type { ServiceContext } from "../context";
import { outsideThings } from "../records/outside-things";
import type { Store } from "../store/store";
import { NORTHWIND } from "./northwind";

interface Entry extends ResourceOption {
  /** What it belongs to; everything there without it. */
  readonly in?: readonly string[];
}

/**
 * The builders read this while PROJECTS and LISTS are being built at load, so it has to be
 * declared above both. The builders themselves are hoisted functions and may stand below.
 */
const LINEAR = "https://linear.example/northwind";

/**
 * The key does two jobs: it is the option's key in linear/teams, and other lists name it as a
 * parent. The cycles are derived from here too, three for each of the eight teams, with keys such
 * as cycle_EDT_53.
 */
const TEAMS: readonly (readonly [key: string, name: string])[] = [
  ["AGT", "Agents"],
  ["DES", "Design"],
  ["DSK", "Desktop"],
  ["EDT", "Editor"],
  ["MTG", "Meetings"],
  ["PLT", "Platform"],
  ["SRC", "Search"],
  ["SYN", "Sync"],
];

/**
 * The last argument holds team keys from TEAMS. Milestones refer to these projects by the full
 * key, project_spring and not spring.
 */
const PROJECTS: readonly Entry[] = [
  project("spring", "Spring launch", "#5e6ad2", ["DES", "DSK", "EDT", "MTG", "PLT"]),
  project("importer", "New importer", "#26b5ce", ["PLT", "SYN"]),
  project("tables", "Better tables", "#4cb782", ["EDT", "DES"]),
  project("offline", "Work without a connection", "#f2994a", ["DSK", "SYN"]),
  project("answers", "Answers with sources", "#eb5757", ["AGT", "SRC"]),
];

/** What can be chosen in the tools that Northwind has connected, by the list's place in them. */
const LISTS: Readonly<Record<string, readonly Entry[]>> = {
  "linear/teams": TEAMS.map(([key, label]) => ({ key, label, url: `${LINEAR}/team/${key}` })),
  "linear/states": [
    ...plain("Backlog", "Todo", "In Progress", "In Review", "Done", "Canceled"),
    { key: "Triage", label: "Triage", in: ["EDT", "PLT"] },
    { key: "Ready for release", label: "Ready for release", in: ["DSK"] },
  ],
  "linear/priorities": [
    { key: "no_priority", label: "No priority" },
    { key: "urgent", label: "Urgent" },
    { key: "high", label: "High" },
    { key: "medium", label: "Medium" },
    { key: "low", label: "Low" },
  ],
  "linear/issue_labels": [
    ...coloured(
      ["Bug", "#eb5757"],
      ["Feature", "#bb87fc"],
      ["Improvement", "#4ea7fc"],
      ["Question", "#f7c8c1"],
    ),
    { key: "Tables", label: "Tables", color: "#4cb782", in: ["EDT"] },
    { key: "Keyboard", label: "Keyboard", color: "#95a2b3", in: ["EDT", "DSK"] },
    { key: "Migration", label: "Migration", color: "#f2994a", in: ["PLT", "SYN"] },
  ],
  "linear/cycles": TEAMS.flatMap(([team]) =>
    [52, 53, 54].map((cycle) => ({ key: `cycle_${team}_${cycle}`, label: `Cycle ${cycle}`, in: [team] })),
  ),
  "linear/projects": PROJECTS,
  "linear/project_milestones": [
    { key: "milestone_spring_beta", label: "Beta opens", in: ["project_spring"] },
    { key: "milestone_spring_all", label: "Open for everybody", in: ["project_spring"] },
    { key: "milestone_importer_first", label: "First team moved", in: ["project_importer"] },
    { key: "milestone_importer_last", label: "Old importer is off", in: ["project_importer"] },
    { key: "milestone_tables_merge", label: "Cells can be merged", in: ["project_tables"] },
  ],
  "linear/project_labels": plain("Customer request", "Experiment", "Groundwork"),
  "linear/project_update_healths": [
    { key: "on_track", label: "On track", color: "#4cb782" },
    { key: "at_risk", label: "At risk", color: "#f2994a" },
    { key: "off_track", label: "Off track", color: "#eb5757" },
  ],
  "linear/initiatives": [
    initiative("grow", "Grow in the Nordics", "#5e6ad2"),
    initiative("trust", "Nothing gets lost", "#4cb782"),
  ],
  "linear/customers": [
    { key: "customer_fjord", label: "Fjord Logistics", url: `${LINEAR}/customer/fjord` },
    { key: "customer_alba", label: "Alba Clinics", url: `${LINEAR}/customer/alba` },
    { key: "customer_kestrel", label: "Kestrel Air", url: `${LINEAR}/customer/kestrel` },
  ],
  "linear/issues": [
    issue("EDT", 214, "Spanish texts of the invitation"),
    issue("PLT", 198, "Old importer: keep for a month?"),
    issue("EDT", 231, "Weekend support during the beta"),
    issue("DSK", 87, "Window opens on the wrong screen"),
    issue("SYN", 143, "Two edits at once lose a heading"),
    issue("SRC", 61, "Search finds deleted canvases"),
  ],
  "github/issue_types": plain("Bug", "Feature", "Task"),
  "github/labels": [
    ...coloured(
      ["bug", "#d73a4a"],
      ["documentation", "#0075ca"],
      ["enhancement", "#a2eeef"],
      ["good first issue", "#7057ff"],
    ),
    { key: "parser", label: "parser", color: "#fbca04", in: ["northwind/importer"] },
    { key: "landing page", label: "landing page", color: "#c2e0c6", in: ["northwind/website"] },
  ],
  "gmail/labels": plain("Customers", "Invoices", "Launch", "Waiting"),
  "google_drive/folders": folders("drive", "Northwind", "Contracts", "Launch material", "Interviews"),
  "google_tasks/task_lists": folders("tasks", "My tasks", "Launch"),
  "onedrive/folders": folders("onedrive", "Documents", "Shared with the board"),
  "outlook_mail/folders": folders("outlook", "Inbox", "Archive", "Customers", "Later"),
};

export function seedOutsideLists({ store }: ServiceContext): void {
  store.transaction(() => {
    for (const [list, entries] of Object.entries(LISTS)) sowList(store, list, entries);
  });
}

function sowList(store: Store, list: string, entries: readonly Entry[]): void {
  // The word in is reserved and can't name a variable, hence parents. Taking it out here also
  // keeps it off the stored option, and an entry without it gets an empty list.
  for (const { in: parents = [], ...option } of entries) {
    // The list is part of the id because keys repeat between lists: Bug is both a Linear label and
    // a GitHub issue type. Within one list a key may occur only once.
    const id = `${NORTHWIND}/${list}/${option.key}`;
    outsideThings(store).put({ id, organization_id: NORTHWIND, list, parents, option });
  }
}

function plain(...names: string[]): Entry[] {
  return names.map((name) => ({ key: name, label: name }));
}

function coloured(...labels: [name: string, color: string][]): Entry[] {
  return labels.map(([name, color]) => ({ key: name, label: name, color }));
}

function folders(system: string, ...names: string[]): Entry[] {
  // Only the key is rewritten: My tasks in the system tasks becomes tasks_my_tasks, while the
  // label keeps its capitals and spaces.
  return names.map((label) => ({ key: `${system}_${label.toLowerCase().replaceAll(" ", "_")}`, label }));
}

function project(name: string, label: string, color: string, teams: string[]): Entry {
  const url = `${LINEAR}/project/${name}`;
  return { key: `project_${name}`, label, url, color, data: { color, icon: "Cube" }, in: teams };
}

function initiative(name: string, label: string, color: string): Entry {
  const data = { id: `initiative_${name}`, color, icon: "Flag" };
  // Unlike a project, an initiative has its label as key, and the id made from the short name goes
  // into data. A new label is therefore a new key.
  return { key: label, label, url: `${LINEAR}/initiative/${name}`, color, data };
}

function issue(team: string, number: number, title: string): Entry {
  // EDT and 214 give EDT-214, which ends the key issue_EDT-214 and the link, and begins the label.
  const identifier = `${team}-${number}`;
  return {
    key: `issue_${identifier}`,
    label: `${identifier} ${title}`,
    url: `${LINEAR}/issue/${identifier}`,
    in: [team],
  };
}
