import type { Server } from "node:http";
import type { Socket } from "node:net";
import type { ServiceContext } from "../context";

/** In an outage every connection breaks, streams and sockets included. */
export function breakConnectionsInOutage(service: ServiceContext, server: Server): void {
  const open = new Set<Socket>();
  server.on("connection", (socket: Socket) => {
    open.add(socket);
    socket.once("close", () => open.delete(socket));
  });
  const breakAll = () => {
    for (const socket of open) socket.destroySoon();
  };
  let wasOut = false;
  service.trialDesk.onChange(({ outage }) => {
    // The answer to the switch itself still goes out.
    if (outage && !wasOut) setImmediate(breakAll);
    wasOut = outage;
  });
}
