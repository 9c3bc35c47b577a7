import { atom, getDefaultStore } from "jotai";
import { onSessionChange } from "./session-change";

/**
 * State of the window that is nobody else's business: it is as at first again when the person signs out or switches
 * accounts.
 */
export function perSession<Value>(initial: Value) {
  const state = atom(initial);
  onSessionChange(() => getDefaultStore().set(state, initial));
  return state;
}
