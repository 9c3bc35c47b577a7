/*
 * Loads the canvas an edit refers to, applies the edit to its text in memory and shows both
 * versions as one compared field. Until a fresh answer is there it shows placeholders, and a
 * failed request ends in an alert. If the passage to replace is no longer in the text, a warning
 * stands above a comparison of the two passages alone. Nothing is written to the canvas here;
 * `replacePassage` just returns the new text.
 */
import { useQuery } from "@tanstack/react-query";
import type { ReactNode } from "react";
import type { ActionItemAction } from "@/api/types";
import { DiffDialogContent } from "@/client/action-items/diff/diff-dialog-content";
import { FieldDiffDialog } from "@/client/action-items/diff/fields/field-diff-dialog";
import { ValuePair } from "@/client/action-items/diff/fields/value-pair";
import { SideBySideDiff } from "@/client/action-items/diff/texts/side-by-side-diff";
import { canvasTextQueryOptions } from "@/client/core/queries/canvases";
import { Alert, AlertDescription, AlertTitle } from "@/client/kit/feedback/alert";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { Icon } from "@/client/kit/icons/icon";
import { replacePassage } from "@/shared/action-items/cards/nodes/text-diff";
import { getActionText, getActionValue } from "@/shared/action-items/record/action-value";

/** Compares a canvas with what an edit would make of it. */
export function CanvasEditDiffView({ action }: { readonly action: ActionItemAction }) {
  const canvasId = getActionText(action, "canvas_reference.id");
  const { data, isError, isFetchedAfterMount } = useQuery({
    ...canvasTextQueryOptions(canvasId),
    enabled: canvasId !== "",
    // People have gone on writing since the canvas was last asked for.
    refetchOnMount: "always",
  });
  const title = String(getActionValue(action, "canvas_reference.title") ?? "Untitled");
  // Waits for an answer that came after mounting, so a cached text isn't compared in the meantime.
  // Without an id the query is disabled and no answer would come, so that case goes on to the
  // error below.
  if (canvasId && !isFetchedAfterMount) return <LoadingComparison />;
  // A failed refetch can leave older data in place, so the error is checked first and that data
  // isn't shown.
  if (isError || !data) {
    return (
      <CanvasDiffDialogShell title={title} description="Unable to load diff">
        <Alert variant="destructive">
          <Icon name="IconCircleX" />
          <AlertTitle>Error loading canvas</AlertTitle>
          <AlertDescription>
            Could not load the canvas content. The canvas may have been deleted or you may not have permission
            to access it.
          </AlertDescription>
        </Alert>
      </CanvasDiffDialogShell>
    );
  }

  const [passage, replacement] = [getActionText(action, "old_str"), getActionText(action, "new_str")];
  const content = data.data.content ?? "";
  // "on Monday" replaced by "on Friday" turns "Ship it on Monday." into "Ship it on Friday.". An
  // edit that removes the whole text gives an empty string, which is a valid result, so the check
  // below is for undefined alone.
  const changed = replacePassage(content, passage, replacement);
  if (changed === undefined) {
    return (
      <CanvasDiffDialogShell title={title} description="1 modification">
        <Alert variant="destructive">
          <Icon name="IconTriangleExclamation" />
          <AlertTitle>Canvas may have changed</AlertTitle>
          <AlertDescription>
            The text to be replaced was not found in the current canvas content. The canvas may have been
            modified since this action item was created.
          </AlertDescription>
        </Alert>
        <SideBySideDiff before={passage} after={replacement} />
      </CanvasDiffDialogShell>
    );
  }
  return (
    <FieldDiffDialog
      title={title}
      fields={[{ label: "Content", oldValue: content, newValue: changed, showFieldTitle: false }]}
    />
  );
}

interface CanvasDiffDialogShellProps {
  readonly title: ReactNode;
  readonly description: ReactNode;
  readonly children: ReactNode;
}

/**
 * An empty title falls back here; `Untitled` above covers just a missing one.
 */
function CanvasDiffDialogShell({ title, ...props }: CanvasDiffDialogShellProps) {
  return <DiffDialogContent title={title || "Canvas diff"} {...props} />;
}

/**
 * Uses the same shell and the same two sides as the loaded view, so the dialog keeps its structure
 * when the text arrives.
 */
function LoadingComparison() {
  const lines = (
    <div className="flex animate-appear-late flex-col gap-3">
      <Skeleton className="h-4 w-full" />
      <Skeleton className="h-4 w-11/12" />
      <Skeleton className="h-4 w-full" />
      <Skeleton className="h-4 w-2/3" />
    </div>
  );
  return (
    <CanvasDiffDialogShell
      title={
        <>
          <span className="sr-only">Loading</span>
          <Skeleton className="h-6 w-56 max-w-full animate-appear-late" />
        </>
      }
      description={<Skeleton className="h-4 w-28 animate-appear-late" />}
    >
      <ValuePair now={lines} proposed={lines} />
    </CanvasDiffDialogShell>
  );
}
