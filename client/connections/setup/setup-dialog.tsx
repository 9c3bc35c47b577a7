import { type ReactElement, type ReactNode, useRef, useState } from "react";
import { Dialog, DialogContent, DialogTrigger } from "@/client/kit/overlays/dialog";

export interface SetupDialogProps {
  /** Opens the dialog. */
  readonly trigger?: ReactElement | undefined;
  /** With it the caller holds the open state. */
  readonly open?: boolean | undefined;
  readonly onOpenChange?: ((open: boolean) => void) | undefined;
}

interface SetupDialogFrameProps extends SetupDialogProps {
  readonly triggerAnalyticsId: string;
  readonly className?: string;
  /** What the dialog holds. It is made anew for each opening. */
  readonly children: (close: () => void) => ReactNode;
}

/** The dialog around a form that connects something. */
export function SetupDialog({
  trigger,
  triggerAnalyticsId,
  open,
  onOpenChange,
  className,
  children,
}: SetupDialogFrameProps) {
  const [isOpen, setIsOpen] = useState(false);
  const popup = useRef<HTMLDivElement>(null);
  const findFirstField = (openedBy: string) => {
    // The virtual keyboard would cover what the dialog says.
    const field =
      openedBy !== "touch" && popup.current?.querySelector<HTMLElement>("[data-slot=input]:enabled");
    return field || true;
  };
  const change = (next: boolean) => {
    setIsOpen(next);
    onOpenChange?.(next);
  };
  return (
    <Dialog open={open ?? isOpen} onOpenChange={(next) => change(next)}>
      {trigger && (
        <DialogTrigger
          render={trigger}
          // It may stand in a link.
          onClick={(event) => event.preventDefault()}
          analyticsId={triggerAnalyticsId}
          analyticsCategory="connections"
        />
      )}
      <DialogContent ref={popup} initialFocus={findFirstField} className={className}>
        {children(() => change(false))}
      </DialogContent>
    </Dialog>
  );
}
