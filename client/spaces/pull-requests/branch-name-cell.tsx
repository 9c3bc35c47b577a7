/*
 * Shows a branch's name beside a copy icon, and either of them copies the name. The copied state
 * drives the icon, its label and the tooltip together, so all three confirm the copy and return to
 * normal at the same time. Without a branch the cell stays empty.
 */
import { type MouseEvent, useState } from "react";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";

const CATEGORY = "pull-requests";

/** A branch's name, which a click copies. */
export function BranchNameCell({ branch }: { readonly branch: string | undefined }) {
  const [copy, isCopied] = useCopyToClipboard();
  // Holds only what the tooltip asks for through hover or focus. `isCopied` is combined with it
  // below, so the tooltip stays open after a click until the copied state ends.
  const [isTooltipOpen, setIsTooltipOpen] = useState(false);
  if (!branch) return null;
  const copyBranch = (event: MouseEvent) => {
    // Keeps the click from also reaching handlers on the elements around the cell.
    event.stopPropagation();
    void copy(branch);
  };
  const label = isCopied ? "Copied" : "Copy branch name";
  return (
    <div className="group/branch flex min-w-0 items-center gap-1">
      <Button
        variant="base"
        size="fitContent"
        className="block min-w-0 shrink truncate text-sm"
        data-editor-tooltip={branch}
        analyticsId="pull-requests-branch-name"
        analyticsCategory={CATEGORY}
        onClick={copyBranch}
      >
        {branch}
      </Button>
      {/* A click closes tooltips, but this one has something to tell after it. */}
      <Tooltip content={label} open={isTooltipOpen || isCopied} onOpenChange={setIsTooltipOpen}>
        <Button
          variant="ghost"
          size="iconXs"
          aria-label={label}
          className={cn(
            "text-icon-stroke opacity-0 focus-visible:opacity-100 group-hover/branch:opacity-100 pointer-coarse:opacity-100",
            isCopied && "opacity-100",
          )}
          analyticsId="pull-requests-copy-branch"
          analyticsCategory={CATEGORY}
          onClick={copyBranch}
        >
          <Icon name={isCopied ? "IconCheckmark2" : "IconSquareBehindSquare2"} size={14} />
        </Button>
      </Tooltip>
    </div>
  );
}
