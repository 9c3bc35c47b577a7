/*
 * Settles whether a popup is open, from its owner's value or its own state, and closes it on the
 * window's overlay event where the context asks for that.
 */
import { useContext, useEffect, useEffectEvent, useState } from "react";
import { OverlayCloseEventContext, overlayCloseEvent } from "./overlay-close";

export interface MenuOpenStateOptions {
  open?: boolean | undefined;
  defaultOpen?: boolean | undefined;
  onOpenChange?: ((open: boolean) => void) | undefined;
}

interface MenuOpenState {
  open: boolean;
  handleOpenChange: (open: boolean) => void;
}

/** Whether a menu or tooltip is open: as its owner says, or by itself when the owner says nothing. */
export function useMenuOpenState({
  open,
  defaultOpen = false,
  onOpenChange,
}: MenuOpenStateOptions): MenuOpenState {
  const [ownOpen, setOwnOpen] = useState(defaultOpen);
  const closesOnEvent = useContext(OverlayCloseEventContext);

  const handleOpenChange = (next: boolean) => {
    // An owner that passes `open` is only told; its value stays in force.
    if (open === undefined) setOwnOpen(next);
    onOpenChange?.(next);
  };

  // Sees the latest `open` and `onOpenChange`, so the listener needn't be attached again when they
  // change.
  const close = useEffectEvent(() => handleOpenChange(false));
  useEffect(() => {
    if (!closesOnEvent) return;
    const listen = () => close();
    window.addEventListener(overlayCloseEvent, listen);
    return () => window.removeEventListener(overlayCloseEvent, listen);
  }, [closesOnEvent]);

  return { open: open ?? ownOpen, handleOpenChange };
}
