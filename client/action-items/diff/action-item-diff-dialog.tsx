import { useState } from "react";
import type { ActionItemAction } from "@/api/types";
import { useAppEvent } from "@/client/core/api/app-events";
import { crashReporter } from "@/client/core/crash-reports/crash-reports";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { lateModule } from "@/client/kit/late-module";

const comparison = lateModule(() => import("./comparison-dialog"));

interface ShownComparison {
  readonly ComparisonDialog: typeof import("./comparison-dialog").ComparisonDialog;
  /** Stays after closing, for as long as the dialog fades. */
  readonly action: ActionItemAction;
  readonly isOpen: boolean;
  /** Tells one opening from the next, which reads anew what is there. */
  readonly opening: number;
}

/** Compares a proposed change with what is there now whenever a card asks for it. Mounted once a window. */
export function ActionItemDiffDialog() {
  const [shown, setShown] = useState<ShownComparison | null>(null);
  useAppEvent("view-action-item-diff", (action) => {
    comparison.load().then(
      ({ ComparisonDialog, canCompare }) => {
        setShown((last) => ({
          ComparisonDialog,
          action,
          isOpen: true,
          opening: (last?.opening ?? 0) + 1,
        }));
        if (canCompare(action)) return;
        crashReporter.captureMessage("Unknown action item type in action item diff dialog", "error", {
          actionItemType: action.type,
        });
      },
      (error) => showErrorToast(error),
    );
  });
  if (!shown) return null;
  return (
    <shown.ComparisonDialog
      key={shown.opening}
      action={shown.action}
      open={shown.isOpen}
      onOpenChange={(isOpen) => setShown({ ...shown, isOpen })}
      onClosed={() => setShown(null)}
    />
  );
}
