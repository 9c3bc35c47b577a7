import "@/client/styles/global.css";

/** Behind the pages of tests stands no service, and the tests' own server leaves sockets waiting forever. */
const NOWHERE = "ws://localhost:1";
const Socket = window.WebSocket;
window.WebSocket = class extends Socket {
  constructor(address: string | URL, protocols?: string | string[]) {
    super(String(address).endsWith("/api/streams/ws") ? NOWHERE : address, protocols);
  }
};
