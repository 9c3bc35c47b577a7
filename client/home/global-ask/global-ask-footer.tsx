/*
 * Shows the window's keys, written for the platform, around a middle part that depends on the
 * provider. When `openCanvas` exists, the middle is a button that calls it; otherwise it is a
 * status line about the new question.
 */
import { isMacUserAgent } from "@/client/core/device/device";
import { useOnlineStatus } from "@/client/core/ui/use-online-status";
import { Button } from "@/client/kit/buttons/button";
import { useGlobalAsk } from "./global-ask-provider";

/** The keys of the window, and what becomes of a new question. */
export function GlobalAskFooter() {
  const { openCanvas } = useGlobalAsk();
  const isMac = isMacUserAgent();
  return (
    <footer className="flex h-9 shrink-0 items-center justify-between gap-4 border-border border-t px-3 text-muted-foreground text-xs">
      <span>{isMac ? "⌥↑↓" : "Alt+↑↓"} to switch</span>
      {openCanvas ? (
        <Button
          variant="ghost"
          size="xs"
          analyticsId="global-ask-open-canvas"
          analyticsCategory="global-ask"
          onClick={openCanvas}
        >
          {isMac ? "⌘↵" : "Ctrl+Enter"} Open canvas
        </Button>
      ) : (
        <NewQuestionStatus />
      )}
      <span>{isMac ? "⌘D" : "Ctrl+D"} to toggle dictation - Esc to close</span>
    </footer>
  );
}

function NewQuestionStatus() {
  const { isOnline } = useOnlineStatus();
  const { selection, isCreating } = useGlobalAsk();
  // Being offline outranks creating. The line also stands in for a selected canvas whose chat
  // isn't known yet, and is empty then: its words are only about new questions.
  const status = isOnline
    ? isCreating
      ? "Creating canvas"
      : "New canvas will be created on submit"
    : "Offline";
  return <span role="status">{selection.type === "new-chat" && status}</span>;
}
