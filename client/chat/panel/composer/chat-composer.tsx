/** Where a message is written, with what goes with it and what it is sent to. */
export function ChatComposer() {
  return null;
}
