/*
 * Turns shortcuts into changes of the tab store and then leads the router to the tab that the
 * store made active. Closing shows the tab that the store returns; the number and neighbour keys
 * look up an id in `tabs` and hand it to `activateTab`, which ignores undefined and the tab
 * already active.
 */
import type { ShortcutId } from "@/client/core/shortcuts/bindings";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { useTabStore, useTabs } from "@/client/shell/tabs/store/use-tabs";
import { useReopenClosedTab } from "./use-reopen-closed-tab";
import { useActivateTab, useShowTab } from "./use-show-tab";

/**
 * The order counts: an id's place here is its tab's place, so "tab9" takes the ninth tab and does
 * nothing with fewer.
 */
const TAB_AT: readonly ShortcutId[] = [
  "tab1",
  "tab2",
  "tab3",
  "tab4",
  "tab5",
  "tab6",
  "tab7",
  "tab8",
  "tab9",
];
const NEXT: readonly ShortcutId[] = ["nextTab", "cycleNextTab", "cycleNextTabBracket"];
const PREVIOUS: readonly ShortcutId[] = ["previousTab", "cyclePreviousTab", "cyclePreviousTabBracket"];

/** The keys that close, reopen and change tabs. A new one is opened by the client's menu, whose key it is. */
export function useTabHotkeys(): void {
  const tabs = useTabs();
  const store = useTabStore();
  const showTab = useShowTab();
  const activateTab = useActivateTab();
  const reopenClosedTab = useReopenClosedTab();

  const closeActiveTab = (event: KeyboardEvent) => {
    const next = store.closeTab(store.getActiveTab().id);
    // The last tab leaves the key to the window.
    if (!next) return;
    event.preventDefault();
    showTab(next);
  };
  const goOn = (step: number) => {
    const place = tabs.indexOf(store.getActiveTab()) + step;
    // Adding the length keeps the remainder from going negative: of 3 tabs, a step back from place
    // 0 gives (-1 + 3) % 3 = 2.
    activateTab(tabs[(place + tabs.length) % tabs.length]?.id);
  };

  useKeyboardShortcuts([
    getShortcutBinding("closeTab", closeActiveTab),
    getShortcutBinding("reopenTab", reopenClosedTab),
    getShortcutBinding("closeOtherTabs", () => store.closeOtherTabs(store.getActiveTab().id)),
    ...TAB_AT.map((id, place) => getShortcutBinding(id, () => activateTab(tabs[place]?.id))),
    ...NEXT.map((id) => getShortcutBinding(id, () => goOn(1))),
    ...PREVIOUS.map((id) => getShortcutBinding(id, () => goOn(-1))),
  ]);
}
