/*
 * Checks `useBridgeEvent` in a rendered view, with a fake desktop host telling the messages. The
 * host is imported first because `app-bridge` chooses its bridge once, while it loads.
 */
import "@/client/testing/desktop-host";
import { useState } from "react";
import { expect, it } from "vitest";
import { render } from "vitest-browser-react";
import { desktopHost } from "@/client/testing/desktop-host";
import { env } from "@/shared/env/page-env";
import { appBridge } from "./app-bridge";
import { useBridgeEvent } from "./use-bridge-event";

/**
 * Kept outside the component so that each render passes the same array; a new one would make the
 * effect subscribe again.
 */
const CHANNELS = ["app-deeplink", "new-chat"] as const;

function Heard({ name }: { name: string }) {
  const [heard, setHeard] = useState<string[]>([]);
  // The handler closes over `heard` and `name` of its own render. An outdated one would write
  // "first" again or drop the earlier entry.
  useBridgeEvent(CHANNELS, (payload) => setHeard([...heard, `${name}: ${payload?.route ?? "new chat"}`]));
  return <output>{heard.join(", ")}</output>;
}

it("hears every channel with the newest handler, and nothing after its view is gone", async () => {
  const screen = await render(<Heard name="first" />);
  desktopHost.tell("app-deeplink", { route: "/home" });
  await expect.element(screen.getByRole("status")).toHaveTextContent("first: /home");
  await screen.rerender(<Heard name="second" />);
  desktopHost.tell("new-chat");
  await expect.element(screen.getByRole("status")).toHaveTextContent("first: /home, second: new chat");
  await screen.unmount();
  const before = desktopHost.heard("log").length;
  desktopHost.tell("new-chat");
  expect(desktopHost.heard("log")).toHaveLength(before);
});

it("knows the desktop client by its bridge", async () => {
  expect(env.DESKTOP_ENV).toBe(true);
  desktopHost.answer("get-open-at-login", () => true);
  expect(await appBridge.invoke("get-open-at-login")).toBe(true);
});
