import { isMacUserAgent } from "@/client/core/device/device";
import { Button } from "@/client/kit/buttons/button";

interface GlobalAskFooterProps {
  /** Opens the selected canvas in the main window; nothing while its chat isn't known. */
  readonly onOpenCanvas: (() => void) | undefined;
  /** Of the place for a new question. */
  readonly status: string | undefined;
}

/** The keys of the window. */
export function GlobalAskFooter({ onOpenCanvas, status }: GlobalAskFooterProps) {
  const isMac = isMacUserAgent();
  return (
    <footer className="flex h-9 shrink-0 items-center justify-between gap-4 border-border border-t px-3 text-muted-foreground text-xs">
      <span>{isMac ? "⌥↑↓" : "Alt+↑↓"} to switch</span>
      {onOpenCanvas ? (
        <Button
          variant="ghost"
          size="xs"
          analyticsId="global-ask-open-canvas"
          analyticsCategory="global-ask"
          onClick={onOpenCanvas}
        >
          {isMac ? "⌘↵" : "Ctrl+Enter"} Open canvas
        </Button>
      ) : (
        <span role="status">{status}</span>
      )}
      <span>{isMac ? "⌘D" : "Ctrl+D"} to toggle dictation - Esc to close</span>
    </footer>
  );
}
