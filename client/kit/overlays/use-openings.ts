import { useState } from "react";

/**
 * Counts how often a dialog has opened. As the key of what it holds, that begins anew each time, and stays as it is
 * while the closed dialog fades.
 */
export function useOpenings(isOpen: boolean): number {
  const [wasOpen, setWasOpen] = useState(isOpen);
  const [openings, setOpenings] = useState(0);
  if (isOpen !== wasOpen) {
    setWasOpen(isOpen);
    if (isOpen) setOpenings(openings + 1);
  }
  return openings;
}
