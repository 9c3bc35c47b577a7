import type { ReactNode } from "react";
import {
  AlertDialog,
  AlertDialogAction,
  type AlertDialogActionProps,
  AlertDialogCancel,
  AlertDialogContent,
  type AlertDialogContentProps,
  AlertDialogDescription,
  AlertDialogFooter,
  AlertDialogHeader,
  AlertDialogTitle,
} from "./alert-dialog";

export interface ConfirmDialogProps
  extends Pick<AlertDialogActionProps, "variant" | "analyticsId" | "analyticsCategory">,
    Pick<AlertDialogContentProps, "className" | "finalFocus"> {
  readonly open?: boolean | undefined;
  readonly onOpenChange?: ((open: boolean) => void) | undefined;
  /** An `AlertDialogTrigger` that opens it. */
  readonly trigger?: ReactNode;
  readonly title: ReactNode;
  readonly description: ReactNode;
  /** Stands between the description and the buttons. */
  readonly children?: ReactNode;
  readonly confirmLabel: ReactNode;
  readonly cancelLabel?: string;
  readonly onConfirm: () => unknown;
  /** Leaves the closing to whoever asks: after the service's answer, say. */
  readonly staysOpen?: boolean;
  readonly isConfirmDisabled?: boolean;
  /** Neither button can be pressed, nor does Escape close it: what was confirmed is under way. */
  readonly isLocked?: boolean;
}

/** Asks before something is done, where the question has content or a state of its own. `useAlert` asks simpler ones. */
export function ConfirmDialog({
  open,
  onOpenChange,
  trigger,
  title,
  description,
  children,
  confirmLabel,
  cancelLabel = "Cancel",
  onConfirm,
  staysOpen = false,
  isConfirmDisabled = false,
  isLocked = false,
  variant,
  analyticsId,
  analyticsCategory,
  ...contentProps
}: ConfirmDialogProps) {
  return (
    <AlertDialog open={open} onOpenChange={(next) => !isLocked && onOpenChange?.(next)}>
      {trigger}
      <AlertDialogContent {...contentProps}>
        <AlertDialogHeader>
          <AlertDialogTitle>{title}</AlertDialogTitle>
          <AlertDialogDescription>{description}</AlertDialogDescription>
        </AlertDialogHeader>
        {children}
        <AlertDialogFooter>
          <AlertDialogCancel disabled={isLocked}>{cancelLabel}</AlertDialogCancel>
          <AlertDialogAction
            variant={variant}
            disabled={isConfirmDisabled || isLocked}
            analyticsId={analyticsId}
            analyticsCategory={analyticsCategory}
            onClick={(event) => {
              if (staysOpen) event.preventDefault();
              void onConfirm();
            }}
          >
            {confirmLabel}
          </AlertDialogAction>
        </AlertDialogFooter>
      </AlertDialogContent>
    </AlertDialog>
  );
}
