import type { WebSocket } from "ws";

/** So much may wait for all windows together. They read the longest document within a second. */
const MOST_BYTES = 200_000_000;
/** A window that is drawing something reads on a little later. */
const FEW_BYTES = 1_000_000;

const slow = new Set<WebSocket>();

/** Whether a window has stopped reading while too much waits in memory. Cut off, it comes back and is told the rest. */
export function readsTooLittle(socket: WebSocket): boolean {
  if (socket.bufferedAmount < FEW_BYTES) return false;
  slow.add(socket);
  let unread = 0;
  for (const each of slow) {
    if (each.readyState === each.OPEN && each.bufferedAmount >= FEW_BYTES) unread += each.bufferedAmount;
    else slow.delete(each);
  }
  return unread > MOST_BYTES;
}
