import { useState } from "react";
import { useOpenings } from "@/client/kit/overlays/use-openings";

/** What somebody chose in a dialog: it begins anew each time that opens, and stays while the closed one fades. */
export function useOpeningState<State>(isOpen: boolean, initial: State) {
  const opening = useOpenings(isOpen);
  const [held, setHeld] = useState({ opening, state: initial });
  const state = held.opening === opening ? held.state : initial;
  return [state, (next: State) => setHeld({ opening, state: next })] as const;
}
