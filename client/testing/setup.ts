import "@/client/styles/global.css";
import { beforeAll } from "vitest";
import { userEvent } from "vitest/browser";

/** Behind the pages of tests stands no service, and the tests' own server leaves sockets waiting forever. */
const NOWHERE = "ws://localhost:1";
const Socket = window.WebSocket;
window.WebSocket = class extends Socket {
  constructor(address: string | URL, protocols?: string | string[]) {
    super(String(address).endsWith("/api/streams/ws") ? NOWHERE : address, protocols);
  }
};

/** In variables of the style sheet. */
const FONTS = ["--font-sans", "--font-mono"];

beforeAll(async () => {
  // A font that comes later moves words away from under the pointer, which closes their tooltips.
  const style = getComputedStyle(document.documentElement);
  await Promise.all(FONTS.map((name) => document.fonts.load(`1em ${style.getPropertyValue(name)}`)));
  // The file before left the pointer where it last pressed, and what is drawn there would open unasked.
  const corner = { x: window.innerWidth - 1, y: window.innerHeight - 1 };
  await userEvent.hover(document.documentElement, { force: true, position: corner });
});
