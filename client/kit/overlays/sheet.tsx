/*
 * Builds a panel at a window edge out of Base UI's dialog parts, with the kit's styling and focus
 * handling added. `SheetContent` brings the portal, the backdrop and the close button along, so a
 * caller puts it straight into `Sheet` and fills it with the header, title and description. Where
 * the focus goes on closing is settled there too, before the popup is drawn.
 */
import { Dialog as BaseDialog } from "@base-ui/react/dialog";
import type { ComponentProps } from "react";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import type { PartProps } from "@/client/kit/part-props";
import { Dialog } from "./dialog";
import { dialogOpenerContext, useFinalFocus } from "./dialog-opener";
import { backdropClasses } from "./dialog-styles";
import { ignoreWhileClosing } from "./ignore-while-closing";
import { usePopupFocus } from "./popup-focus";

/** A modal panel at an edge of the window, opened through `open`. Draws no element of its own. */
export function Sheet<Payload>(props: BaseDialog.Root.Props<Payload>) {
  // Takes the kit's `Dialog` as its root instead of Base UI's, so what that does for dialogs holds
  // for sheets too.
  return <Dialog {...props} />;
}

/** Draws its content into `container`, or into the document's body. */
export function SheetPortal(props: BaseDialog.Portal.Props) {
  return <BaseDialog.Portal data-slot="sheet-portal" {...props} />;
}

/** The backdrop. Unlike that of dialogs it leaves the desktop window's title bar as it is. */
export function SheetOverlay({ className, ...props }: PartProps<BaseDialog.Backdrop.Props>) {
  return (
    <BaseDialog.Backdrop data-slot="sheet-overlay" {...props} className={cn(backdropClasses, className)} />
  );
}

/**
 * Each entry pins the panel to its edge, draws a border on the side that faces the page, and moves
 * it out by its own full size while it starts and ends. For `left` that is -100% across, then 0,
 * then -100% again. Panels at the sides take three quarters of the width, up to `max-w-sm` from
 * the `sm` breakpoint on; `top` and `bottom` are as high as their content.
 */
const SIDES = {
  right:
    "inset-y-0 right-0 h-full w-3/4 border-l data-ending-style:translate-x-full data-starting-style:translate-x-full sm:max-w-sm",
  left: "inset-y-0 left-0 h-full w-3/4 border-r data-ending-style:-translate-x-full data-starting-style:-translate-x-full sm:max-w-sm",
  top: "inset-x-0 top-0 h-auto border-b data-ending-style:-translate-y-full data-starting-style:-translate-y-full",
  bottom:
    "inset-x-0 bottom-0 h-auto border-t data-ending-style:translate-y-full data-starting-style:translate-y-full",
};

export interface SheetContentProps extends PartProps<BaseDialog.Popup.Props> {
  side?: keyof typeof SIDES;
  /**
   * False leaves out just the backdrop element; the panel is drawn the same.
   */
  withOverlay?: boolean;
  /**
   * The button lies over the top right corner and takes up no room in the layout, so content there
   * can end up beneath it.
   */
  showCloseButton?: boolean;
}

/** The panel, which slides in from its side. */
export function SheetContent({
  side = "right",
  withOverlay = true,
  showCloseButton = true,
  className,
  children,
  finalFocus,
  ref,
  ...props
}: SheetContentProps) {
  const place = useFinalFocus(dialogOpenerContext, finalFocus);
  // `ref` and `finalFocus` are taken out of `props` and go through here, because `focus` is spread
  // last and would replace them. Without a `findTrigger`, a `place` of true means the opener noted
  // when the sheet opened, or Base UI's own choice if there is none.
  const focus = usePopupFocus({ ref, finalFocus: place });
  return (
    <SheetPortal>
      {withOverlay && <SheetOverlay />}
      <BaseDialog.Popup
        data-slot="sheet-content"
        data-side={side}
        {...props}
        {...focus}
        onClickCapture={ignoreWhileClosing}
        className={cn(
          "group fixed z-50 flex flex-col gap-4 border-border bg-background text-foreground shadow-dialog outline-none",
          "transition-[opacity,translate] duration-500 ease-in-out data-ending-style:opacity-0 data-starting-style:opacity-0 data-ending-style:duration-300",
          SIDES[side],
          className,
        )}
      >
        {children}
        {showCloseButton && (
          <BaseDialog.Close className="absolute top-3.5 right-3.5 cursor-pointer rounded-sm p-1 opacity-70 transition-opacity hover:bg-accent hover:opacity-100 focus-visible:outline-2 focus-visible:outline-primary focus-visible:outline-offset-2 disabled:pointer-events-none group-data-open:bg-muted">
            <Icon name="IconCrossLarge" />
            <span className="sr-only">Close</span>
          </BaseDialog.Close>
        )}
      </BaseDialog.Popup>
    </SheetPortal>
  );
}

/**
 * Brings its own padding, since the panel has none; what stands below it needs its own as well.
 */
export function SheetHeader({ className, ...props }: ComponentProps<"div">) {
  return <div data-slot="sheet-header" {...props} className={cn("flex flex-col gap-1.5 p-4", className)} />;
}

/** Names the sheet, on screen and for assistive technology. */
export function SheetTitle({ className, ...props }: PartProps<BaseDialog.Title.Props>) {
  return (
    <BaseDialog.Title
      data-slot="sheet-title"
      {...props}
      className={cn("font-semibold text-foreground", className)}
    />
  );
}

/**
 * Base UI ties this text to the popup as its accessible description, so it belongs inside
 * `SheetContent`.
 */
export function SheetDescription({ className, ...props }: PartProps<BaseDialog.Description.Props>) {
  return (
    <BaseDialog.Description
      data-slot="sheet-description"
      {...props}
      className={cn("text-secondary-foreground text-sm", className)}
    />
  );
}
