/*
 * Keeps one person's opt-in in page storage under a key with their id, and mirrors it in state
 * tagged with that id, so that one person's choice is not shown for another.
 */
import { useEffect, useState } from "react";
import { getStorageItem, setStorageItem } from "@/client/core/storage/page-storage";

const keyOf = (userId: string) => `korvel-rc-opt-in:${userId}`;

interface OptIn {
  readonly userId: string | null;
  readonly optedIn: boolean;
}

function read(userId: string | null): OptIn {
  // Anything stored but true counts as no.
  return { userId, optedIn: userId !== null && getStorageItem({ key: keyOf(userId) }) === true };
}

/** Whether this person wants release candidates on this machine, and the way to change it. */
export function useStoredRcOptIn(userId: string | null): [boolean, (optedIn: boolean) => void] {
  const [state, setState] = useState(() => read(userId));
  if (state.userId !== userId) setState(read(userId));

  useEffect(() => {
    // Another tab may have changed it.
    const readAgain = () => setState(read(userId));
    window.addEventListener("storage", readAgain);
    return () => window.removeEventListener("storage", readAgain);
  }, [userId]);

  const store = (optedIn: boolean) => {
    if (userId) setStorageItem({ key: keyOf(userId), value: optedIn });
    // The browser sends storage events to other tabs, not to the one that writes, so the state is
    // set here too.
    setState({ userId, optedIn: userId !== null && optedIn });
  };
  return [state.userId === userId && state.optedIn, store];
}
