/*
 * Shows a command and copies exactly the same string, with the icon and the accessible name
 * confirming success and a toast reporting failure.
 */
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";

interface CommandSnippetProps {
  /**
   * Must be ready for the shell, since it is neither quoted nor escaped here.
   */
  readonly code: string;
  readonly analyticsId?: string;
}

/** A command for the terminal, with a button that copies it. */
export function CommandSnippet({ code, analyticsId = "copy-command" }: CommandSnippetProps) {
  const [copy, isCopied] = useCopyToClipboard();
  return (
    <div className="relative rounded-md bg-terminal py-2.5 pr-10 pl-3 font-mono font-semibold text-terminal-foreground text-xs leading-5">
      <code className="select-text break-words">{code}</code>
      <Button
        variant="ghost"
        size="iconXs"
        title="Copy to clipboard"
        aria-label={isCopied ? "Copied" : "Copy to clipboard"}
        analyticsId={analyticsId}
        className="absolute top-2 right-2 text-terminal-foreground hover:bg-terminal-selection"
        onClick={async () => {
          // The copy resolves to a falsy value when it fails, and without this check the button
          // would simply seem to do nothing.
          if (!(await copy(code))) showErrorToast("Failed to copy to clipboard");
        }}
      >
        <Icon name={isCopied ? "IconCheckmark2" : "IconSquareBehindSquare2"} />
      </Button>
    </div>
  );
}
