import type { Server } from "node:http";
import type { AddressInfo } from "node:net";
import { SettingsError } from "../settings";

/** Only this machine reaches the service. */
export const LOOPBACK = "127.0.0.1";

/** Starts listening and answers the port taken. */
export async function listen(server: Server, port: number): Promise<number> {
  await new Promise<void>((resolve, reject) => {
    server.on("error", (error: NodeJS.ErrnoException) => {
      // Later it means that a connection couldn't be taken: too many are open.
      if (server.listening) console.error(error);
      else reject(plainError(error, port));
    });
    server.listen(port, LOOPBACK, resolve);
  });
  return (server.address() as AddressInfo).port;
}

function plainError(error: NodeJS.ErrnoException, port: number): Error {
  if (error.code === "EADDRINUSE") {
    return new SettingsError(`Port ${port} is taken. Choose another one: npm start -- --port ${port + 10}`);
  }
  if (error.code === "EACCES") return new SettingsError(`Port ${port} needs special rights. Choose another.`);
  return error;
}

/** Ends a server at once, open streams included. */
export async function close(server: Server): Promise<void> {
  const closed = new Promise<void>((resolve) => server.close(() => resolve()));
  server.closeAllConnections();
  await closed;
}
