import { Dialog as BaseDialog } from "@base-ui/react/dialog";
import { type ComponentProps, useEffect } from "react";
import { type ButtonVariantProps, buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { PartProps } from "@/client/kit/part-props";
import { resolveNativeButton } from "@/client/kit/resolve-native-button";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { dialogOpenerContext, useDialogOpener, useFinalFocus } from "./dialog-opener";
import { backdropClasses, centredPopupClasses } from "./dialog-styles";
import { ignoreWhileClosing } from "./ignore-while-closing";
import { trackDialogOverlay } from "./overlay-count";
import { usePopupFocus } from "./popup-focus";

/** A field inside a dialog that needs Escape for itself carries this class. */
export const preventDialogCloseOnEscClass = "__prevent-dialog-close-on-esc";

/** A modal window. Draws no element of its own. */
export function Dialog<Payload>({ onOpenChange, ...props }: BaseDialog.Root.Props<Payload>) {
  const [findOpener, rememberOpener] = useDialogOpener(props.open);
  const handleOpenChange = (open: boolean, details: BaseDialog.Root.ChangeEventDetails) => {
    const isKept =
      (details.reason === "escape-key" && keepsEscape(details.event.target)) ||
      // Whoever opens the dialog with a double click meets its backdrop with the second one.
      (details.reason === "outside-press" && details.event.detail > 1);
    if (isKept) {
      details.cancel();
      return;
    }
    if (open) rememberOpener(details.trigger);
    onOpenChange?.(open, details);
  };
  return (
    <dialogOpenerContext.Provider value={findOpener}>
      <BaseDialog.Root {...props} onOpenChange={handleOpenChange} />
    </dialogOpenerContext.Provider>
  );
}

function keepsEscape(target: EventTarget | null): boolean {
  return target instanceof Element && target.classList.contains(preventDialogCloseOnEscClass);
}

export interface DialogTriggerProps
  extends PartProps<BaseDialog.Trigger.Props>,
    ButtonVariantProps,
    AnalyticsProps {}

/** The button that opens the dialog, or the element given as `render`, such as a menu item. */
export function DialogTrigger({
  variant = "ghost",
  size = "sm",
  className,
  render,
  nativeButton,
  analyticsId,
  analyticsCategory,
  onClick,
  ...props
}: DialogTriggerProps) {
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  return (
    <BaseDialog.Trigger
      {...props}
      render={render}
      nativeButton={resolveNativeButton(render, nativeButton)}
      className={cn(!render && buttonVariants({ variant, size }), className)}
      onClick={handleClick}
    />
  );
}
DialogTrigger.displayName = "DialogTrigger";

export interface DialogCloseProps extends PartProps<BaseDialog.Close.Props>, ButtonVariantProps {}

/** A button that closes the dialog it stands in. */
export function DialogClose({ variant = "ghost", size = "sm", className, ...props }: DialogCloseProps) {
  return <BaseDialog.Close {...props} className={cn(buttonVariants({ variant, size }), className)} />;
}
DialogClose.displayName = "DialogClose";

/** Draws its content into `container`, or into the document's body. */
export function DialogPortal(props: BaseDialog.Portal.Props) {
  return <BaseDialog.Portal data-slot="dialog-portal" data-dialog-portal="" {...props} />;
}

interface DimmingProps {
  /** False keeps the desktop window's title bar bright while the dialog is open. */
  shouldSyncMainWindowDimming?: boolean | undefined;
}

export interface DialogOverlayProps extends PartProps<BaseDialog.Backdrop.Props>, DimmingProps {}

/** The backdrop that dims the window. */
export function DialogOverlay({
  className,
  shouldSyncMainWindowDimming = true,
  ...props
}: DialogOverlayProps) {
  useEffect(() => trackDialogOverlay(shouldSyncMainWindowDimming), [shouldSyncMainWindowDimming]);
  return (
    <BaseDialog.Backdrop
      forceRender
      {...props}
      className={cn(
        backdropClasses,
        // Over another dialog the page is dim already.
        "[[data-dialog-portal]_[data-dialog-portal]_&]:bg-black/25",
        className,
      )}
    />
  );
}
DialogOverlay.displayName = "DialogOverlay";

export interface DialogContentProps extends PartProps<BaseDialog.Popup.Props>, DimmingProps {
  showCloseButton?: boolean | undefined;
  /** Classes of the scrolling area that holds the content. */
  innerClassName?: string | undefined;
  overlayClassName?: string | undefined;
}

/** The dialog's window over its backdrop; what doesn't fit scrolls inside it. */
export function DialogContent({
  className,
  children,
  showCloseButton = true,
  innerClassName,
  overlayClassName,
  shouldSyncMainWindowDimming,
  finalFocus,
  ref,
  ...props
}: DialogContentProps) {
  const place = useFinalFocus(dialogOpenerContext, finalFocus);
  const focus = usePopupFocus({ ref, finalFocus: place });
  return (
    <DialogPortal>
      <DialogOverlay className={overlayClassName} shouldSyncMainWindowDimming={shouldSyncMainWindowDimming} />
      <BaseDialog.Popup
        {...props}
        {...focus}
        onClickCapture={ignoreWhileClosing}
        className={cn(centredPopupClasses, "flex max-h-[85vh] max-w-lg flex-col", className)}
      >
        <div className={cn("flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto p-5", innerClassName)}>
          {children}
        </div>
        {showCloseButton && (
          <BaseDialog.Close
            className={cn(buttonVariants({ variant: "icon", size: "iconXs" }), "absolute top-4 right-4")}
          >
            <Icon name="IconCrossLarge" />
            <span className="sr-only">Close</span>
          </BaseDialog.Close>
        )}
      </BaseDialog.Popup>
    </DialogPortal>
  );
}
DialogContent.displayName = "DialogContent";

/** Holds the dialog's title and description. */
export function DialogHeader({ className, ...props }: ComponentProps<"div">) {
  return <div {...props} className={cn("flex flex-col gap-1 pr-8 text-start", className)} />;
}
DialogHeader.displayName = "DialogHeader";

/** The row of buttons at the foot of a dialog; it stays in sight while the content scrolls. */
export function DialogFooter({ className, ...props }: ComponentProps<"div">) {
  return (
    <div
      {...props}
      className={cn(
        "sticky -bottom-5 -mx-5 -mb-5 flex flex-col-reverse gap-2 border-border border-t bg-popover px-5 py-3 sm:flex-row sm:justify-end",
        className,
      )}
    />
  );
}
DialogFooter.displayName = "DialogFooter";

/** Names the dialog, on screen and for assistive technology. */
export function DialogTitle({ className, ...props }: PartProps<BaseDialog.Title.Props>) {
  return <BaseDialog.Title {...props} className={cn("wrap-anywhere font-semibold text-lg", className)} />;
}
DialogTitle.displayName = "DialogTitle";

export function DialogDescription({ className, ...props }: PartProps<BaseDialog.Description.Props>) {
  return (
    <BaseDialog.Description
      {...props}
      className={cn("wrap-anywhere text-foreground/70 text-sm", className)}
    />
  );
}
DialogDescription.displayName = "DialogDescription";
