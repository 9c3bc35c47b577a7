import { type ReactNode, type RefObject, useRef } from "react";
import { DialogContent } from "@/client/kit/overlays/dialog";

/** The window of a share dialog. It has the focus itself at first. */
export function ShareDialogContent({ children }: { readonly children: ReactNode }) {
  const focus = useKeptFocus();
  return (
    <DialogContent {...focus} initialFocus={focus.ref} showCloseButton={false} className="sm:max-w-120">
      {children}
    </DialogContent>
  );
}

/** Some buttons go when they are pressed, and would take the focus out of their dialog. */
export function useKeptFocus(): {
  readonly ref: RefObject<HTMLDivElement | null>;
  readonly onClick: () => void;
} {
  const ref = useRef<HTMLDivElement>(null);
  const keepFocus = () =>
    requestAnimationFrame(() => {
      if (document.activeElement === document.body) ref.current?.focus();
    });
  return { ref, onClick: keepFocus };
}
