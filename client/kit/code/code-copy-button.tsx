import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import type { AnalyticsProps } from "@/client/kit/use-analytics-click";

export interface CodeCopyButtonProps extends AnalyticsProps {
  /** The code at the moment of the click. */
  readonly getText: () => string | undefined;
  readonly onCopyError: (error: unknown) => void;
  readonly className?: string;
}

/**
 * Copies the code that it lies on. Draws a `button` in the corner of the nearest element with the classes
 * `group/code relative`, which shows it under the pointer.
 */
export function CodeCopyButton({ getText, onCopyError, className, ...analytics }: CodeCopyButtonProps) {
  const [copy, isCopied] = useCopyToClipboard(undefined, onCopyError);
  const label = isCopied ? "Copied" : "Copy code";
  return (
    <Tooltip content={label} side="top">
      <Button
        {...analytics}
        variant="icon"
        size="iconXs"
        aria-label={label}
        className={cn(
          "absolute top-2 right-2 bg-muted opacity-0 transition-opacity focus-visible:opacity-100 group-hover/code:opacity-100 pointer-coarse:opacity-100",
          isCopied && "opacity-100",
          className,
        )}
        onClick={() => void copy(getText() ?? "")}
      >
        <Icon name={isCopied ? "IconCheckmark2" : "IconSquareBehindSquare2"} />
      </Button>
    </Tooltip>
  );
}
