import { type ReactNode, useRef } from "react";
import { DialogContent } from "@/client/kit/overlays/dialog";

/** The window of a share dialog. It has the focus itself at first, and again whenever a used button goes. */
export function ShareDialogContent({ children }: { readonly children: ReactNode }) {
  const popup = useRef<HTMLDivElement>(null);
  const keepFocus = () =>
    requestAnimationFrame(() => {
      if (document.activeElement === document.body) popup.current?.focus();
    });
  return (
    <DialogContent
      ref={popup}
      initialFocus={popup}
      onClick={keepFocus}
      showCloseButton={false}
      className="sm:max-w-120"
    >
      {children}
    </DialogContent>
  );
}
