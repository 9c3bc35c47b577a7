/** The keys of a shortcut. An absent modifier must not be held. */
export interface ShortcutKeys {
  /** Physical key code of the event, so a shortcut stays on its key under every keyboard layout. */
  readonly code: string;
  /** Cmd. Outside macOS Ctrl stands for it too. */
  readonly metaKey?: boolean;
  /**
   * Control itself, compared exactly on every platform. A binding that sets it gets no
   * substitution: `matchShortcut` lets Ctrl stand for Cmd only where metaKey is set and ctrlKey is
   * not.
   */
  readonly ctrlKey?: boolean;
  /**
   * Compared exactly, even when Ctrl stands for Cmd: off macOS Ctrl+Alt+N fires `newCanvas` but
   * not `newChat`, which has the same code without Alt.
   */
  readonly altKey?: boolean;
  /**
   * Compared exactly too, so Cmd+N, Cmd+Shift+N and Cmd+Alt+N are three entries on one key. On a
   * US keyboard "?" is Shift with Slash, and therefore doesn't fire `search`.
   */
  readonly shiftKey?: boolean;
}

/**
 * What table entries and the bindings made from them share: the keys and how a press is handled.
 * The help's fields and the action are kept in separate extensions, so `getShortcutBinding` can
 * drop the former and add the latter.
 */
interface ShortcutBehaviour extends ShortcutKeys {
  /**
   * The help shows this text unless `display.label` replaces it. It needn't be unique: two entries
   * that do the same thing may share it.
   */
  readonly description: string;
  /** Suppress what the platform does by default with the key. */
  readonly preventDefault?: boolean;
  /** Fire even while the user types in a field or works a control that needs the key. */
  readonly ignoreInteractiveTarget?: boolean;
  /** False for shortcuts whose keys belong to the browser there. */
  readonly isSupportedOnWeb?: boolean;
}

/** An entry of the table, with what only the shortcuts help reads. */
export interface ShortcutEntry extends ShortcutBehaviour {
  /**
   * Absent counts as true. False takes the entry out of the help only; its keys still fire for a
   * view that listens for them.
   */
  readonly showInHelp?: boolean;
  /**
   * The label replaces the description in the help, and the platform limits the row to Macs or to
   * other machines. Neither affects matching: `getShortcutBinding` hands out `preventSaveMac` off
   * macOS as well, where Ctrl+S fires it because Ctrl stands for Cmd.
   */
  readonly display?: { readonly label: string; readonly platform?: "mac" | "other" };
}

/** A shortcut with the action of the view that took it. */
export interface ShortcutBinding extends ShortcutBehaviour {
  /**
   * Runs after the default has been suppressed, if the binding asks for that, and receives the
   * same event. It doesn't run when the press belongs to a focused field that the binding must
   * respect.
   */
  readonly callback: (event: KeyboardEvent) => void;
}

/**
 * Modifier sets to spread into an entry. With this one, `cmdk` fires on Cmd+K everywhere and on
 * Ctrl+K off macOS too.
 */
const CMD = { metaKey: true };
/**
 * Both must be held: on KeyT, Cmd alone opens a tab and Cmd+Shift reopens a closed one.
 */
const CMD_SHIFT = { metaKey: true, shiftKey: true };
/**
 * Off macOS this is also Ctrl+Alt, which Windows reports for AltGr. `matchShortcut` refuses the
 * substitution while AltGraph is on, so typing a letter with AltGr+N doesn't open a canvas.
 */
const CMD_ALT = { metaKey: true, altKey: true };

/**
 * For keys held with Cmd or Ctrl, which work even in the middle of typing. A bare key must not use
 * this: it would fire and lose its character whenever somebody typed it in a field, so `search` on
 * Slash takes OUTSIDE_FIELDS instead.
 */
const ANYWHERE = { preventDefault: true, ignoreInteractiveTarget: true };
/**
 * In a browser `getShortcutBinding` answers nothing for these, so Cmd+T stays with the browser.
 * Later properties win in a spread, so an entry's exception must come after this one: `closeTab`
 * sets preventDefault to false behind it, and the reverse order would turn it back to true.
 */
const DESKTOP = { ...ANYWHERE, isSupportedOnWeb: false };
/** Left to a field or control that has the focus. */
const OUTSIDE_FIELDS = { preventDefault: true };
/**
 * Keeps an entry out of the help, for instance the arrow keys that repeat what the bracket keys do
 * for going back and forward.
 */
const UNLISTED = { showInHelp: false };

/**
 * Shared by Ctrl+Shift+Tab and the bracket key that does the same. The bracket entry has a display
 * label of its own, which tells the two apart.
 */
const previousTabLabel = "Cycle to previous tab";
/**
 * The same pairing for Ctrl+Tab and Cmd+Shift+BracketRight.
 */
const nextTabLabel = "Cycle to next tab";

/** Every keyboard shortcut of the pages, in the order in which the help lists them. */
export const KEYBOARD_SHORTCUTS = {
  home: { ...DESKTOP, ...CMD_SHIFT, code: "KeyH", description: "Go to home" },
  search: { ...OUTSIDE_FIELDS, code: "Slash", description: "Go to search" },
  history: { ...DESKTOP, ...UNLISTED, ...CMD, code: "KeyY", description: "Go to history" },
  settings: { ...DESKTOP, ...CMD, code: "Comma", description: "Go to settings" },
  joinAndTranscribeMeeting: {
    ...DESKTOP,
    ...UNLISTED,
    ...CMD,
    code: "KeyJ",
    description: "Join and transcribe",
  },
  transcribeMeeting: {
    ...DESKTOP,
    ...UNLISTED,
    ...CMD_SHIFT,
    code: "KeyJ",
    description: "Transcribe meeting",
  },
  newCanvas: { ...DESKTOP, ...CMD_ALT, code: "KeyN", description: "New canvas" },
  newChat: { ...DESKTOP, ...CMD, code: "KeyN", description: "New chat" },
  newCanvasWithRecording: {
    ...DESKTOP,
    ...CMD_SHIFT,
    code: "KeyN",
    description: "New canvas with recording",
  },
  newAgent: { ...DESKTOP, ...CMD_SHIFT, code: "KeyA", description: "New automation" },
  cmdk: { ...ANYWHERE, ...CMD, code: "KeyK", description: "Open command menu" },
  shortcutsHelp: { ...ANYWHERE, ...CMD, code: "Slash", description: "Show keyboard shortcuts" },
  dictate: { ...DESKTOP, ...CMD, code: "KeyD", description: "Toggle dictation" },
  sidebar: { ...OUTSIDE_FIELDS, ...CMD, code: "KeyB", description: "Toggle sidebar" },
  canvasPanel: { ...DESKTOP, ...CMD_ALT, code: "KeyB", description: "Toggle side panel" },
  navigateBack: { ...DESKTOP, ...CMD, code: "BracketLeft", description: "Go back" },
  navigateForward: { ...DESKTOP, ...CMD, code: "BracketRight", description: "Go forward" },
  navigateBackArrow: {
    ...OUTSIDE_FIELDS,
    ...UNLISTED,
    ...CMD,
    code: "ArrowLeft",
    description: "Go back",
    isSupportedOnWeb: false,
  },
  navigateForwardArrow: {
    ...OUTSIDE_FIELDS,
    ...UNLISTED,
    ...CMD,
    code: "ArrowRight",
    description: "Go forward",
    isSupportedOnWeb: false,
  },
  preventSaveMac: {
    ...ANYWHERE,
    ...UNLISTED,
    ...CMD,
    code: "KeyS",
    description: "Prevent browser save (Mac)",
    display: { label: "Prevent browser save", platform: "mac" },
  },
  preventSaveOther: {
    ...ANYWHERE,
    ...UNLISTED,
    code: "KeyS",
    ctrlKey: true,
    description: "Prevent browser save (Windows/Linux)",
    display: { label: "Prevent browser save", platform: "other" },
  },
  findInCanvasMac: {
    ...ANYWHERE,
    ...CMD,
    code: "KeyF",
    description: "Find in canvas (Mac)",
    display: { label: "Find in canvas", platform: "mac" },
  },
  findInCanvasOther: {
    ...ANYWHERE,
    code: "KeyF",
    ctrlKey: true,
    description: "Find in canvas (Windows/Linux)",
    display: { label: "Find in canvas", platform: "other" },
  },
  commentOnSelection: {
    ...UNLISTED,
    ...CMD_ALT,
    code: "KeyM",
    description: "Comment on selection",
    ignoreInteractiveTarget: true,
  },
  searchPreviousMatch: { ...UNLISTED, code: "Enter", shiftKey: true, description: "Previous match" },
  searchNextMatch: { ...UNLISTED, code: "Enter", description: "Next match" },
  searchClose: { ...UNLISTED, code: "Escape", description: "Close search" },
  blurActiveEditable: {
    ...UNLISTED,
    code: "Escape",
    description: "Blur active editable field",
    ignoreInteractiveTarget: true,
  },
  selectRow: { ...OUTSIDE_FIELDS, ...UNLISTED, code: "Space", description: "Select row" },
  stopWorktree: {
    ...UNLISTED,
    ...CMD,
    code: "Backspace",
    description: "Stop the highlighted worktree",
    ignoreInteractiveTarget: true,
  },
  toggleTheme: { ...ANYWHERE, ...CMD_SHIFT, code: "KeyL", description: "Toggle theme" },
  newTab: { ...DESKTOP, ...CMD, code: "KeyT", description: "New tab" },
  // The last tab leaves this key to the window, so the tab bar suppresses the default itself.
  closeTab: { ...DESKTOP, ...CMD, code: "KeyW", description: "Close tab", preventDefault: false },
  reopenTab: { ...DESKTOP, ...CMD_SHIFT, code: "KeyT", description: "Reopen closed tab" },
  closeOtherTabs: { ...DESKTOP, ...CMD_ALT, code: "KeyW", description: "Close other tabs" },
  previousTab: { ...DESKTOP, ...CMD_ALT, code: "ArrowLeft", description: "Previous tab" },
  nextTab: { ...DESKTOP, ...CMD_ALT, code: "ArrowRight", description: "Next tab" },
  cycleNextTab: { ...DESKTOP, code: "Tab", ctrlKey: true, description: nextTabLabel },
  cyclePreviousTab: { ...DESKTOP, code: "Tab", ctrlKey: true, shiftKey: true, description: previousTabLabel },
  cyclePreviousTabBracket: {
    ...DESKTOP,
    ...UNLISTED,
    ...CMD_SHIFT,
    code: "BracketLeft",
    description: previousTabLabel,
    display: { label: "Cycle to previous tab (bracket shortcut)" },
  },
  cycleNextTabBracket: {
    ...DESKTOP,
    ...UNLISTED,
    ...CMD_SHIFT,
    code: "BracketRight",
    description: nextTabLabel,
    display: { label: "Cycle to next tab (bracket shortcut)" },
  },
  tab1: { ...DESKTOP, ...CMD, code: "Digit1", description: "Switch to tab 1" },
  tab2: { ...DESKTOP, ...CMD, code: "Digit2", description: "Switch to tab 2" },
  tab3: { ...DESKTOP, ...CMD, code: "Digit3", description: "Switch to tab 3" },
  tab4: { ...DESKTOP, ...CMD, code: "Digit4", description: "Switch to tab 4" },
  tab5: { ...DESKTOP, ...CMD, code: "Digit5", description: "Switch to tab 5" },
  tab6: { ...DESKTOP, ...CMD, code: "Digit6", description: "Switch to tab 6" },
  tab7: { ...DESKTOP, ...CMD, code: "Digit7", description: "Switch to tab 7" },
  tab8: { ...DESKTOP, ...CMD, code: "Digit8", description: "Switch to tab 8" },
  tab9: { ...DESKTOP, ...CMD, code: "Digit9", description: "Switch to tab 9" },
  workspace1: { ...OUTSIDE_FIELDS, ...CMD_ALT, code: "Digit1", description: "Switch to workspace 1" },
  workspace2: { ...OUTSIDE_FIELDS, ...CMD_ALT, code: "Digit2", description: "Switch to workspace 2" },
  workspace3: { ...OUTSIDE_FIELDS, ...CMD_ALT, code: "Digit3", description: "Switch to workspace 3" },
  workspace4: { ...OUTSIDE_FIELDS, ...CMD_ALT, code: "Digit4", description: "Switch to workspace 4" },
} as const satisfies Record<string, ShortcutEntry>;

/**
 * The exact names in the table. `satisfies` checks each entry without widening the keys; declaring
 * the table as a Record with string keys would make this plain string, and a misspelt name would
 * compile. Renaming an entry therefore shows up as a type error wherever the old name is used.
 */
export type ShortcutId = keyof typeof KEYBOARD_SHORTCUTS;
