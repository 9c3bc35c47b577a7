/*
 * Opens addresses on both sides of the gate and checks where the user ends up for each state of
 * the customize switch. The session and the features live in jotai's default store, which all
 * cases share, so they are set before a page is opened and put back afterwards. Only two of the
 * pages have a gate; the others are the places that it leads to.
 */
import { Outlet } from "@tanstack/react-router";
import { getDefaultStore } from "jotai";
import { afterEach, expect, test } from "vitest";
import { featuresConfigAtom, RESET_FEATURES } from "@/client/core/features/features-store";
import { sessionAtom } from "@/client/core/session/session";
import { openView } from "@/client/testing/open-view";
import { CustomizeGate } from "./customize-gate";

const store = getDefaultStore();
/**
 * Taken while the module loads, before a case signs anybody in.
 */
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
  // Null leaves the features as they were reset: somebody is signed in, but the switch is not
  // known yet.
  if (isOn === null) return;
  const snapshot = { ...RESET_FEATURES.snapshot, features: { customize_area: isOn } };
  store.set(featuresConfigAtom, { snapshot, userId: "ana", verified: true });
}

const open = (address: string) =>
  openView(<Outlet />, {
    address,
    pages: {
      "/customize/channels": { component: () => "Channels" },
      "/customize/channels/$key": {
        component: () => (
          <CustomizeGate section="channels" place="customize" legacySearch={{ channel: "general" }}>
            Channel
          </CustomizeGate>
        ),
      },
      "/settings/org/channels": { component: () => "Legacy channels" },
      "/customize/connectors": { component: () => "Connectors" },
      "/settings/account/connections": {
        component: () => (
          <CustomizeGate section="connectors" place="legacy">
            Legacy connectors
          </CustomizeGate>
        ),
      },
    },
  });

// Off, the channel moves from the path into the search and takes the place of x=1. On, the legacy
// page's search is carried over as it is.
test.each([
  [false, "/customize/channels/general?x=1", "/settings/org/channels?channel=general"],
  [true, "/customize/channels/general?x=1", "/customize/channels/general?x=1"],
  [true, "/settings/account/connections?query=git", "/customize/connectors?query=git"],
  [false, "/settings/account/connections?query=git", "/settings/account/connections?query=git"],
])("with the customize area on: %s, %s is found at %s", async (isOn, address, found) => {
  switchCustomizeArea(isOn);
  const { router, address: shown } = await open(address);
  await expect.poll(shown).toBe(found);
  // A redirect replaces the entry, so going back does not lead into the gate again.
  expect(router.history.length).toBe(1);
});

test("nobody sees the wrong page while the area's switch is unknown", async () => {
  switchCustomizeArea(null);
  const { container, address } = await open("/settings/account/connections");
  // The gate draws nothing and does not redirect until it knows the answer.
  expect(container.textContent).toBe("");
  expect(address()).toBe("/settings/account/connections");
});
