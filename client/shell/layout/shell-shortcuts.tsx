/*
 * Registers the shell's keys and starts the focus handling for new pages, both while the component
 * is mounted. Home and search navigate through the router, and the workspace keys go to switchTo.
 * All it draws is the button past the sidebar, visually hidden until it has the focus.
 */
import { useNavigate, useRouter } from "@tanstack/react-router";
import { useEffect } from "react";
import { isSettingsPath } from "@/client/core/navigation/settings-area";
import { getShortcutBinding } from "@/client/core/shortcuts/shortcuts";
import { useKeyboardShortcuts } from "@/client/core/shortcuts/use-keyboard-shortcuts";
import { focusPage } from "@/client/core/ui/focus-page";
import { Button } from "@/client/kit/buttons/button";
import { useAccountSessions } from "@/client/shell/accounts/use-account-sessions";
import { WORKSPACE_SHORTCUTS } from "@/client/shell/accounts/workspace-switcher-list";
import { settingsRouteForAccountSwitch } from "@/client/shell/settings-nav/settings-route-for-account-switch";
import { focusNewPage } from "./focus-new-page";

/** What has to be answered or closed first: the page behind it stays the one that it is about. */
const QUESTIONS = "[data-dialog-portal], [role=alertdialog]";

/** The keys that lead past the sidebar, home, to the search and to other workspaces. */
export function ShellShortcuts() {
  const navigate = useNavigate();
  const router = useRouter();
  const { sessions, switchTo } = useAccountSessions();

  // The path is read when the key is pressed, so no subscription to the location is needed. Only
  // on a settings page is a route derived from it and passed along.
  const switchWorkspace = (userId: string) => {
    const path = router.state.location.pathname;
    void switchTo(userId, isSettingsPath(path) ? { route: settingsRouteForAccountSwitch(path) } : undefined);
  };
  useKeyboardShortcuts([
    getShortcutBinding("home", () => {
      if (!document.querySelector(QUESTIONS)) void navigate({ to: "/home" });
    }),
    getShortcutBinding("search", () => {
      if (!document.querySelector(QUESTIONS)) void navigate({ to: "/canvases", search: { search: true } });
    }),
    ...WORKSPACE_SHORTCUTS.map((id, index) => {
      // Shortcuts and sessions pair up by index: the third shortcut takes sessions[2]. With two
      // sessions that is undefined, and so is the entry. The active session gets no binding
      // either.
      const session = sessions[index];
      return session && !session.active
        ? getShortcutBinding(id, () => switchWorkspace(session.userId))
        : undefined;
    }),
  ]);
  // focusNewPage answers its own cleanup, which React calls on unmount or before a new router is
  // taken up.
  useEffect(() => focusNewPage(router), [router]);
  return (
    <Button
      variant="outline"
      className="not-focus:sr-only fixed start-2 top-2 z-50 shadow-popover"
      onClick={focusPage}
    >
      Skip to content
    </Button>
  );
}
