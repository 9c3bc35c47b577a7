import { AlertDialog as BaseAlertDialog } from "@base-ui/react/alert-dialog";
import { type ComponentProps, useEffect, useRef } from "react";
import { type ButtonVariantProps, buttonVariants } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { mergeRefs } from "@/client/kit/merge-refs";
import type { PartProps } from "@/client/kit/part-props";
import { resolveNativeButton } from "@/client/kit/resolve-native-button";
import { type AnalyticsProps, useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { alertOpenerContext, useDialogOpener, useFinalFocus } from "./dialog-opener";
import { backdropClasses, centredPopupClasses } from "./dialog-styles";
import { ignoreWhileClosing } from "./ignore-while-closing";
import { trackDialogOverlay } from "./overlay-count";
import { usePopupFocus } from "./popup-focus";
import { useFocusWhileDisabled } from "./use-focus-while-disabled";

/** A modal window that asks for a decision: a press outside doesn't close it. Draws no element of its own. */
export function AlertDialog<Payload>({ onOpenChange, ...props }: BaseAlertDialog.Root.Props<Payload>) {
  const [findOpener, rememberOpener] = useDialogOpener(props.open);
  const handleOpenChange = (open: boolean, details: BaseAlertDialog.Root.ChangeEventDetails) => {
    if (open) rememberOpener(details.trigger);
    onOpenChange?.(open, details);
  };
  return (
    <alertOpenerContext.Provider value={findOpener}>
      <BaseAlertDialog.Root {...props} onOpenChange={handleOpenChange} />
    </alertOpenerContext.Provider>
  );
}

export interface AlertDialogTriggerProps extends BaseAlertDialog.Trigger.Props, AnalyticsProps {}

/** The button that opens the alert dialog, or the element given as `render`. */
export function AlertDialogTrigger({
  render,
  nativeButton,
  analyticsId,
  analyticsCategory,
  onClick,
  ...props
}: AlertDialogTriggerProps) {
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  return (
    <BaseAlertDialog.Trigger
      data-slot="alert-dialog-trigger"
      {...props}
      render={render}
      nativeButton={resolveNativeButton(render, nativeButton)}
      onClick={handleClick}
    />
  );
}

/** Draws its content into `container`, or into the document's body. */
export function AlertDialogPortal(props: BaseAlertDialog.Portal.Props) {
  return <BaseAlertDialog.Portal data-slot="alert-dialog-portal" {...props} />;
}

interface DimmingProps {
  /** False keeps the desktop window's title bar bright while the dialog is open. */
  shouldSyncMainWindowDimming?: boolean | undefined;
}

/** The backdrop that dims the window. */
export function AlertDialogOverlay({
  className,
  shouldSyncMainWindowDimming = true,
  ...props
}: PartProps<BaseAlertDialog.Backdrop.Props> & DimmingProps) {
  useEffect(() => trackDialogOverlay(shouldSyncMainWindowDimming), [shouldSyncMainWindowDimming]);
  return (
    <BaseAlertDialog.Backdrop
      forceRender
      data-slot="alert-dialog-overlay"
      {...props}
      className={cn(
        backdropClasses,
        // Over a dialog the page is dim already. By an attribute that only dialogs have: with `data-slot`, each part that
        // comes or goes anywhere in the page would have all that follows it styled anew.
        "[[data-dialog-portal]~*_&]:bg-black/25",
        className,
      )}
    />
  );
}

export interface AlertDialogContentProps extends PartProps<BaseAlertDialog.Popup.Props>, DimmingProps {}

/** The alert's window over its backdrop. */
export function AlertDialogContent({
  className,
  shouldSyncMainWindowDimming,
  finalFocus,
  ref,
  ...props
}: AlertDialogContentProps) {
  const place = useFinalFocus(alertOpenerContext, finalFocus);
  const focus = usePopupFocus({ ref, finalFocus: place });
  return (
    <AlertDialogPortal>
      <AlertDialogOverlay shouldSyncMainWindowDimming={shouldSyncMainWindowDimming} />
      <BaseAlertDialog.Popup
        data-slot="alert-dialog-content"
        {...props}
        {...focus}
        onClickCapture={ignoreWhileClosing}
        className={cn(
          centredPopupClasses,
          "flex max-h-[85vh] flex-col gap-4 overflow-y-auto p-5 sm:max-w-lg",
          className,
        )}
      />
    </AlertDialogPortal>
  );
}

export function AlertDialogHeader({ className, ...props }: ComponentProps<"div">) {
  return (
    <div
      data-slot="alert-dialog-header"
      {...props}
      className={cn("flex flex-col gap-1.5 text-center sm:text-left", className)}
    />
  );
}

export function AlertDialogFooter({ className, ...props }: ComponentProps<"div">) {
  return (
    <div
      data-slot="alert-dialog-footer"
      {...props}
      className={cn("flex flex-col-reverse gap-2 sm:flex-row sm:justify-end", className)}
    />
  );
}

/** Names the alert, on screen and for assistive technology. */
export function AlertDialogTitle({ className, ...props }: PartProps<BaseAlertDialog.Title.Props>) {
  return (
    <BaseAlertDialog.Title
      data-slot="alert-dialog-title"
      {...props}
      className={cn("wrap-anywhere font-semibold text-lg", className)}
    />
  );
}

export function AlertDialogDescription({
  className,
  ...props
}: PartProps<BaseAlertDialog.Description.Props>) {
  return (
    <BaseAlertDialog.Description
      data-slot="alert-dialog-description"
      {...props}
      className={cn("wrap-anywhere text-secondary-foreground text-sm", className)}
    />
  );
}

export interface AlertDialogActionProps
  extends PartProps<BaseAlertDialog.Close.Props>,
    ButtonVariantProps,
    AnalyticsProps {}

/**
 * The button that does what the alert asks about. A click whose default is prevented leaves the alert open. The second
 * click of a double one does nothing: the first has done it already, or has only opened the alert.
 */
export function AlertDialogAction({
  variant = "primary",
  size = "sm",
  className,
  analyticsId,
  analyticsCategory,
  onClick,
  disabled = false,
  ref,
  ...props
}: AlertDialogActionProps) {
  const button = useRef<HTMLButtonElement>(null);
  useFocusWhileDisabled(button, disabled);
  const handleClick: typeof onClick = useAnalyticsClick({ analyticsId, analyticsCategory, onClick });
  return (
    <BaseAlertDialog.Close
      data-slot="alert-dialog-action"
      {...props}
      ref={mergeRefs(button, ref)}
      disabled={disabled}
      className={cn(buttonVariants({ variant, size }), className)}
      onClick={(event) => {
        if (event.detail > 1) event.preventDefault();
        else handleClick(event);
        if (event.defaultPrevented) event.preventBaseUIHandler();
      }}
    />
  );
}

export interface AlertDialogCancelProps
  extends PartProps<BaseAlertDialog.Close.Props>,
    Pick<ButtonVariantProps, "size"> {}

/** The button that closes the alert and changes nothing. */
export function AlertDialogCancel({ size = "sm", className, ...props }: AlertDialogCancelProps) {
  return (
    <BaseAlertDialog.Close
      data-slot="alert-dialog-cancel"
      {...props}
      className={cn(buttonVariants({ variant: "outline", size }), className)}
    />
  );
}
