/*
 * Puts a canvas's sharing settings in a dialog whose content arrives late. Both exported dialogs
 * hand ShareDialog a render function, while ShareDialog owns the popup, the guard for unsaved
 * changes and the callbacks that the content gets. Given an id, the canvas is queried first and
 * the content module awaited next; given a canvas, only the module is awaited. Until then a
 * spinner, or an error with a retry, stands in the same popup.
 */
import { useQuery } from "@tanstack/react-query";
import { type ReactElement, type ReactNode, useRef } from "react";
import type { Canvas } from "@/api/types";
import { canvasQueryOptions } from "@/client/core/queries/canvases";
import { Button } from "@/client/kit/buttons/button";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { Spinner } from "@/client/kit/feedback/spinner";
import { lateModule, useLateModuleState } from "@/client/kit/late-module";
import { Dialog, DialogContent, DialogTrigger } from "@/client/kit/overlays/dialog";
import { SHARE_CATEGORY } from "./canvas-levels";
import type { ShareCanvasContentProps } from "./share-canvas-content";
import { ShareDialogHeader } from "./share-dialog-parts";
import { useUnsavedChangesGuard } from "./use-unsaved-changes-guard";

/**
 * The same handle goes to prepareShareDialog, which starts the load, and to LateContent, which
 * reads how far it is. The props are imported as a type only, since a plain import of the
 * component would load it together with this module.
 */
const content = lateModule(() => import("./share-canvas-content"));

/** Fetches what the dialog shows before somebody opens it. */
export function prepareShareDialog(): void {
  content.load().catch(() => {
    // The dialog tries again, and tells.
  });
}

interface ShareDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /** What opens the dialog, such as a button. */
  readonly children?: ReactElement | undefined;
}

interface ShareCanvasDialogProps extends ShareDialogProps {
  readonly canvasId: string;
}

/** Shares a canvas of which a view knows the id, or a record that may be old. */
export function ShareCanvasDialog({ canvasId, ...props }: ShareCanvasDialogProps) {
  return (
    <ShareDialog
      {...props}
      renderContent={(contentProps) => <ShareCanvasLoader {...contentProps} canvasId={canvasId} />}
    />
  );
}

interface ShareOpenCanvasDialogProps extends ShareDialogProps {
  readonly canvas: Canvas;
}

/** Shares the canvas that a page shows and keeps up to date. */
export function ShareOpenCanvasDialog({ canvas, ...props }: ShareOpenCanvasDialogProps) {
  return (
    <ShareDialog
      {...props}
      renderContent={(contentProps) => <LateContent {...contentProps} canvas={canvas} />}
    />
  );
}

/**
 * The canvas is the one prop the frame can't give, so each renderContent adds it: from its own
 * props, or by way of the query.
 */
type ContentProps = Omit<ShareCanvasContentProps, "canvas">;

interface FrameProps extends ShareDialogProps {
  /**
   * Called as a function, not drawn as a component. The callers pass a new arrow on each render,
   * and as a component type that would mount the content anew each time and lose its state.
   */
  readonly renderContent: (props: ContentProps) => ReactNode;
}

function ShareDialog({ open, onOpenChange, children, renderContent }: FrameProps) {
  const guard = useUnsavedChangesGuard(onOpenChange);
  const popup = useRef<HTMLDivElement>(null);
  // Goes past the guard: when the content says it is done or leads to a user's profile, the dialog
  // closes without a question, whatever was reported as unsaved.
  const close = () => onOpenChange(false);
  /** Some buttons go when they are pressed, and would take the focus out of the dialog. */
  const keepFocus = () =>
    requestAnimationFrame(() => {
      // By the next frame the pressed button may be gone, and the browser then falls back to the
      // body as the active element. Focus that went anywhere else, such as into a field, is left
      // alone.
      if (document.activeElement === document.body) popup.current?.focus();
    });
  return (
    <Dialog open={open} onOpenChange={guard.onOpenChange}>
      {children && <DialogTrigger render={children} />}
      <DialogContent
        ref={popup}
        initialFocus={popup}
        onClick={keepFocus}
        showCloseButton={false}
        className="sm:max-w-120"
      >
        {renderContent({
          onDone: close,
          onNavigateToUserProfile: close,
          onUnsavedChangesChange: guard.setHasUnsavedChanges,
        })}
      </DialogContent>
    </Dialog>
  );
}

function ShareCanvasLoader({ canvasId, ...props }: ContentProps & { readonly canvasId: string }) {
  const { data, error, isFetching, refetch } = useQuery({
    ...canvasQueryOptions(canvasId),
    // What a list knew of the canvas says little of who has access by now.
    refetchOnMount: "always",
  });
  // Asked before the error, so a canvas from the cache shows at once while it is fetched again,
  // and stays if that fetch fails. The error takes the popup only when there is no canvas to show.
  if (data) return <LateContent {...props} canvas={data.data} />;
  if (!error) return <LoadingContent onClose={props.onDone} />;
  return (
    <FailedContent
      error={error}
      isRetrying={isFetching}
      onRetry={() => void refetch()}
      onClose={props.onDone}
    />
  );
}

function LateContent(props: ShareCanvasContentProps) {
  // A retry function is the sign of a failed load. With neither a module nor a retry, the module
  // is still on its way.
  const { module, retry } = useLateModuleState(content);
  if (module) return <module.ShareCanvasContent {...props} />;
  if (retry) return <FailedContent onRetry={retry} onClose={props.onDone} />;
  return <LoadingContent onClose={props.onDone} />;
}

interface WaitingProps {
  readonly onClose: () => void;
}

function LoadingContent({ onClose }: WaitingProps) {
  return (
    <>
      <ShareDialogHeader />
      <div className="flex h-24 items-center justify-center">
        <Spinner />
      </div>
      <div className="flex justify-end">
        <CloseButton onClick={onClose} />
      </div>
    </>
  );
}

interface FailedContentProps extends WaitingProps {
  /**
   * Left out when the content module failed to load, as LateContent has only a retry to pass on.
   */
  readonly error?: unknown;
  readonly isRetrying?: boolean;
  readonly onRetry: () => void;
}

function FailedContent({ onClose, ...props }: FailedContentProps) {
  return (
    <>
      <ShareDialogHeader />
      <ErrorState {...props} analyticsCategory={SHARE_CATEGORY}>
        <CloseButton onClick={onClose} />
      </ErrorState>
    </>
  );
}

/**
 * The popup's own close button is turned off, so the waiting and failed views need this one.
 */
function CloseButton({ onClick }: { readonly onClick: () => void }) {
  return (
    <Button
      variant="outline"
      size="sm"
      analyticsId="share-canvas-close-loading"
      analyticsCategory={SHARE_CATEGORY}
      onClick={onClick}
    >
      Close
    </Button>
  );
}
