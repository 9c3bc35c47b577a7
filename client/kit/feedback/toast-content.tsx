/*
 * Draws the inside of one toast: icon and title in a row, the description and an action button
 * under them, and a close button in the corner. Both buttons close the toast through
 * `dismissToast`, so `id` has to be the one under which the toast was added.
 */
import { Toast } from "@base-ui/react/toast";
import type { ReactNode } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { dismissToast } from "./toast-manager";
import type { ToastAction } from "./toast-options";

export interface ToastContentProps {
  readonly id: string;
  readonly title: ReactNode;
  readonly description?: ReactNode;
  /** Null shows none. */
  readonly icon: ReactNode;
  readonly action?: ToastAction | undefined;
  readonly showCloseButton?: boolean | undefined;
}

const TEXT_CLASSES = "prose prose-sm min-w-0 wrap-anywhere [--prose-gap:4px]";

/** The body of one toast. */
export function ToastContent({
  id,
  title,
  description,
  icon,
  action,
  showCloseButton = true,
}: ToastContentProps) {
  // Everything under the title begins where its words do.
  const indent = icon !== null && "ml-6";
  // A toast taller than half the window scrolls inside its column. The close button stands outside
  // that column and stays in reach; `pr-7` keeps the title from running under it.
  return (
    <>
      <div className="flex max-h-[50dvh] min-w-0 flex-1 flex-col gap-1 overflow-y-auto">
        <div className={cn("flex items-start gap-2", showCloseButton && "pr-7")}>
          {icon !== null && <span className="prose-sm flex h-[1lh] shrink-0 items-center">{icon}</span>}
          <Toast.Title render={<div />} className={cn(TEXT_CLASSES, "font-semibold")}>
            {title}
          </Toast.Title>
        </div>
        {hasContent(description) && (
          <Toast.Description render={<div />} className={cn(TEXT_CLASSES, "opacity-85", indent)}>
            {description}
          </Toast.Description>
        )}
        {action && (
          <Button
            variant="outline"
            size="sm"
            className={cn("mt-1 self-start", indent)}
            analyticsId="toast-action"
            analyticsCategory="toast"
            onClick={() => {
              // Runs before the toast is dismissed, so if it throws, the toast stays open. A
              // promise it returns isn't waited for.
              action.onClick();
              dismissToast(id);
            }}
          >
            {action.label}
          </Button>
        )}
      </div>
      {showCloseButton && (
        <Button
          variant="ghost"
          size="iconXs"
          aria-label="Close"
          className="absolute top-2 right-2 text-icon-stroke"
          analyticsId="toast-close"
          analyticsCategory="toast"
          onClick={() => dismissToast(id)}
        >
          <Icon name="IconCrossLarge" size={12} />
        </Button>
      )}
    </>
  );
}

/**
 * Keeps an empty description from adding a gap to the column. Zero counts as content because React
 * draws it, which a plain truthiness check would miss.
 */
function hasContent(content: ReactNode): boolean {
  return content !== undefined && content !== null && content !== "" && content !== false;
}
