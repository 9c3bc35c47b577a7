/*
 * Shows the state of the desktop client and offers buttons for what could happen to it: clicks,
 * menu commands, power events, faults and decisions on access. The state is only read here. Each
 * button carries a DesktopAction as JSON, which the `desktop` action in trial-desk-actions.ts
 * parses and passes to the client. The form for links is the exception, as it posts a plain
 * address under `open-link`. Menus are flattened by `commands` before `menuItem` draws them.
 */
import { html } from "hono/html";
import type {
  AccessDecision,
  ControlAccess,
  DesktopAction,
  DesktopMenuItem,
  DesktopState,
  DownloadOutcome,
  DriverFault,
  MicrophoneHolder,
  RecordingAccess,
} from "@/shared/local-service/desktop-control";
import { actionButton } from "./action-button";

/**
 * Derived from the "choose" action, so a menu name that the action doesn't accept fails to compile
 * where menuRow is called.
 */
type MenuName = Extract<DesktopAction, { kind: "choose" }>["menu"];

/**
 * The first of each pair goes into the action and is compared with the current state; the second
 * is only the label on the button and can be reworded freely.
 */
const DOWNLOAD_OUTCOMES: readonly [DownloadOutcome, string][] = [
  ["finish", "Finish"],
  ["wait", "Take for ever"],
  ["fail", "Fail"],
];

/**
 * The keys come from two types, since desktopSection looks them up in one object merged from both.
 * Each key is also sent as `to` in a "decide-access" action.
 */
const ACCESS: readonly [keyof (RecordingAccess & ControlAccess), string][] = [
  ["audioCapture", "Recording of system audio"],
  ["microphone", "Microphone"],
  ["accessibility", "Accessibility: control of other programs"],
  ["screen", "Screen Recording"],
];

const DRIVER_FAULTS: readonly [DriverFault, string][] = [
  ["none", "Work"],
  ["hang", "Hang"],
  ["crash", "Crash"],
  ["other-version", "Be another version"],
  ["stay-open", "Refuse to close"],
];

const ACCESS_DECISIONS: readonly [AccessDecision, string][] = [
  ["granted", "Allow"],
  ["denied", "Refuse"],
  ["unknown", "Leave undecided"],
];

/**
 * Null is a choice of its own here, for having no microphone, and is compared with the state like
 * the names. If the state names a microphone that isn't listed, none of the buttons is marked as
 * current.
 */
const MICROPHONES: readonly [string | null, string][] = [
  ["Built-in Microphone", "Built-in"],
  ["Desk Headset", "Headset"],
  [null, "None"],
];

/**
 * The `bundle` tells the programs apart: microphoneHolder compares nothing else, so each entry
 * needs one of its own. The whole entry is sent to the client, not just its name.
 */
const MICROPHONE_HOLDERS: readonly MicrophoneHolder[] = [
  { name: "Zoom", bundle: "us.zoom.xos", program: "C:\\Program Files\\Zoom\\bin\\Zoom.exe" },
  {
    name: "Teams",
    bundle: "com.microsoft.teams2",
    program: "C:\\Program Files\\WindowsApps\\MSTeams\\ms-teams.exe",
  },
  {
    name: "Chrome",
    bundle: "com.google.Chrome",
    program: "C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe",
  },
  // No meeting: nothing follows.
  {
    name: "A sound recorder",
    bundle: "com.example.recorder",
    program: "C:\\Program Files\\Recorder\\recorder.exe",
  },
];

/** The parts of the desktop client that no browser window shows. */
export function desktopSection(state: DesktopState) {
  const { dock, tray, applicationMenu, popUpMenu, notifications, globalShortcuts, opensAtLogin, updates } =
    state;
  // One object lets a single loop over ACCESS find the current decision for both kinds of access.
  // Should both parts ever have the same key, the one from `controlAccess` would win.
  const access = { ...state.recordingAccess, ...state.controlAccess };
  // A notification is addressed by its place in `state.notifications`, so that list must be drawn
  // in the order it came, without filtering or sorting before the index is taken. A tray item
  // without a title is labelled with its tooltip instead.
  return html`
    <section class="sheet" aria-labelledby="desktop">
      <div class="row">
        <div class="grow">
          <h2 id="desktop">Desktop client</h2>
          <p class="quiet">
            ${state.windows.length === 1 ? "1 window" : `${state.windows.length} windows`} · dock icon ${dock.isVisible ? "shown" : "hidden"}, badge
            ${dock.badgeCount} · ${opensAtLogin ? "opens at login" : "doesn't open at login"}
          </p>
        </div>
        ${act({ kind: "click-dock" }, "Click the dock icon")} ${act({ kind: "quit" }, "Quit")}
      </div>
      ${tray.map((item) => menuRow(`Menu bar · ${item.title || item.tooltip}`, "tray", item.menu))}
      ${menuRow("Application menu", "application", applicationMenu)} ${menuRow("Menu at the pointer", "pop-up", popUpMenu)}
      ${notifications.map(
        ({ title, body }, index) => html`
          <div class="row">
            <span class="grow">${title} <span class="quiet">${body}</span></span>
            ${act({ kind: "click-notification", index }, "Click")}
          </div>
        `,
      )}
      ${globalShortcuts.map(
        (accelerator) => html`
          <div class="row">
            <span class="grow">Global shortcut <kbd>${accelerator}</kbd></span>
            ${act({ kind: "press-shortcut", accelerator }, "Press")}
          </div>
        `,
      )}
      <div class="row">
        <span class="grow">Power</span>
        ${act({ kind: "power", event: "suspend" }, "Sleep")} ${act({ kind: "power", event: "resume" }, "Wake")}
        ${act({ kind: "power", event: "lock-screen" }, "Lock")}
        ${act({ kind: "power", event: "unlock-screen" }, "Unlock")}
        ${act({ kind: "idle", seconds: 3600 }, "Away for an hour")} ${act({ kind: "idle", seconds: 0 }, "Back")}
      </div>
      <div class="row">
        <span class="grow">Downloads of updates <span class="quiet">${describeUpdates(updates)}</span></span>
        ${DOWNLOAD_OUTCOMES.map(([outcome, label]) =>
          actionButton(
            "desktop",
            JSON.stringify({ kind: "download-update", outcome } satisfies DesktopAction),
            label,
            outcome === updates.outcome,
          ),
        )}
      </div>
      ${ACCESS.map(
        ([to, title]) => html`
          <div class="row">
            <span class="grow">${title}</span>
            ${ACCESS_DECISIONS.map(([decision, label]) =>
              actionButton(
                "desktop",
                JSON.stringify({ kind: "decide-access", to, decision } satisfies DesktopAction),
                label,
                decision === access[to],
              ),
            )}
          </div>
        `,
      )}
      <div class="row">
        <span class="grow">The driver that works the desktop for the assistant</span>
        ${DRIVER_FAULTS.map(([fault, label]) =>
          actionButton(
            "desktop",
            JSON.stringify({ kind: "break-driver", fault } satisfies DesktopAction),
            label,
            fault === state.driverFault,
          ),
        )}
      </div>
      <div class="row">
        <span class="grow">Default microphone</span>
        ${MICROPHONES.map(([name, label]) =>
          actionButton(
            "desktop",
            JSON.stringify({ kind: "choose-microphone", name } satisfies DesktopAction),
            label,
            name === state.microphone,
          ),
        )}
      </div>
      <div class="row">
        <span class="grow">Programs that use the microphone</span>
        ${MICROPHONE_HOLDERS.map((holder) => microphoneHolder(holder, state.microphoneHolders))}
      </div>
      <form class="row" method="post">
        <input type="hidden" name="do" value="open-link" />
        <label class="grow" for="link">Open a link</label>
        <input class="field" id="link" name="value" placeholder="korvel://app/home" required />
        <button class="button">Open</button>
      </form>
    </section>
  `;
}

/** Lets one program take the microphone, or let go of it; the others keep it. */
function microphoneHolder(holder: MicrophoneHolder, holders: readonly MicrophoneHolder[]) {
  // The action replaces the whole list of holders instead of naming a difference, so the other
  // programs have to be sent along or they would lose the microphone.
  const others = holders.filter(({ bundle }) => bundle !== holder.bundle);
  // The filtered list is shorter only if this program was in it. With Zoom and Teams holding, the
  // Zoom button finds 1 < 2 and sends Teams alone; the Chrome button finds 2 < 2 false and sends
  // Zoom, Teams and Chrome.
  const isHolding = others.length < holders.length;
  const by = isHolding ? others : [...others, holder];
  const action: DesktopAction = { kind: "hold-microphone", by };
  return actionButton("desktop", JSON.stringify(action), `${isHolding ? "✓ " : ""}${holder.name}`, isHolding);
}

function describeUpdates({ downloading, downloaded }: DesktopState["updates"]): string {
  // A download under way takes precedence over one that is ready, so only one of them is
  // mentioned. With neither, the text is empty and the row shows just its title.
  if (downloading) return `${downloading} is under way`;
  return downloaded ? `${downloaded} is ready to install` : "";
}

function menuRow(title: string, menu: MenuName, items: readonly DesktopMenuItem[]) {
  // An empty menu gets no row at all, rather than a title that unfolds to nothing.
  if (items.length === 0) return "";
  return html`
    <details class="row">
      <summary>${title}</summary>
      <div class="menu">${commands(items).map(({ path, item }) => menuItem(menu, path, item))}</div>
    </details>
  `;
}

function menuItem(menu: MenuName, path: string[], { isChecked, isEnabled, accelerator }: DesktopMenuItem) {
  // The check mark is added to the visible text only. The path that is sent must keep the bare
  // labels, as the client is told the command by them.
  const label = `${isChecked ? "✓ " : ""}${path.join(" › ")}`;
  // A disabled command is plain text without a button, so it can be seen here but not chosen.
  if (!isEnabled) return html`<span class="quiet">${label}</span>`;
  return html`${act({ kind: "choose", menu, path }, label)} ${accelerator ? html`<kbd>${accelerator}</kbd>` : ""}`;
}

/** The commands of a menu and of those inside it, each with the labels that lead to it. */
function commands(
  items: readonly DesktopMenuItem[],
  above: readonly string[] = [],
): { path: string[]; item: DesktopMenuItem }[] {
  // Items with an empty label are dropped before the descent, along with anything inside them. A
  // menu "File" that holds "New", an unlabelled item and "Export" with "PDF" in it gives two
  // commands, with the paths File, New and File, Export, PDF.
  return items
    .filter(({ label }) => label !== "")
    .flatMap((item) => {
      // A new array for each item, so commands next to each other don't share a path that one of
      // them could change.
      const path = [...above, item.label];
      // An item that has `items` stands only for its contents and isn't listed itself. An empty
      // array counts as well, so a submenu without commands disappears.
      return item.items ? commands(item.items, path) : [{ path, item }];
    });
}

/**
 * For buttons that just do something. The rows that offer a choice call actionButton directly,
 * because they also pass whether the choice is the current one.
 */
function act(action: DesktopAction, label: string) {
  return actionButton("desktop", JSON.stringify(action), label);
}
