import {
  createMemoryHistory,
  createRootRoute,
  createRoute,
  createRouter,
  Outlet,
  RouterProvider,
} from "@tanstack/react-router";
import { getDefaultStore } from "jotai";
import { afterEach, expect, test } from "vitest";
import { render } from "vitest-browser-react";
import { featuresConfigAtom, RESET_FEATURES } from "@/client/core/features/features-store";
import { sessionAtom } from "@/client/core/session/session";
import { CustomizeGate } from "./customize-gate";

const store = getDefaultStore();
const signedOut = store.get(sessionAtom);

afterEach(() => {
  store.set(sessionAtom, signedOut);
  store.set(featuresConfigAtom, RESET_FEATURES);
});

function switchCustomizeArea(isOn: boolean | null) {
  const user = {
    id: "ana",
    email: "ana@northwind.example",
    role: "admin",
    organization_id: "org_1",
  } as const;
  store.set(sessionAtom, { ...signedOut, user });
  if (isOn === null) return;
  const snapshot = { ...RESET_FEATURES.snapshot, features: { customize_area: isOn } };
  store.set(featuresConfigAtom, { snapshot, userId: "ana", verified: true });
}

async function open(address: string) {
  const root = createRootRoute({ component: Outlet });
  const at = (path: string, component: () => React.ReactNode) =>
    createRoute({ getParentRoute: () => root, path, component });
  const routeTree = root.addChildren([
    at("/customize/channels", () => "Channels"),
    at("/customize/channels/$key", () => (
      <CustomizeGate section="channels" place="customize" legacySearch={{ channel: "general" }}>
        Channel
      </CustomizeGate>
    )),
    at("/settings/org/channels", () => "Legacy channels"),
    at("/customize/connectors", () => "Connectors"),
    at("/settings/account/connections", () => (
      <CustomizeGate section="connectors" place="legacy">
        Legacy connectors
      </CustomizeGate>
    )),
  ]);
  const router = createRouter({ routeTree, history: createMemoryHistory({ initialEntries: [address] }) });
  const screen = await render(<RouterProvider router={router as never} />);
  return { screen, router };
}

test.each([
  [false, "/customize/channels/general?x=1", "/settings/org/channels?channel=general"],
  [true, "/customize/channels/general?x=1", "/customize/channels/general?x=1"],
  [true, "/settings/account/connections?query=git", "/customize/connectors?query=git"],
  [false, "/settings/account/connections?query=git", "/settings/account/connections?query=git"],
])("with the customize area on: %s, %s is found at %s", async (isOn, address, found) => {
  switchCustomizeArea(isOn);
  const { router } = await open(address);
  await expect.poll(() => router.state.location.href).toBe(found);
  expect(router.history.length).toBe(1);
});

test("nobody sees the wrong page while the area's switch is unknown", async () => {
  switchCustomizeArea(null);
  const { screen, router } = await open("/settings/account/connections");
  expect(screen.container.textContent).toBe("");
  expect(router.state.location.pathname).toBe("/settings/account/connections");
});
