/*
 * Checks that the switch to another account changes the address and reloads without the running
 * router noticing. The reload is caught and counted, since a real one would end the test page.
 */
import "@/client/testing/desktop-host";
import { createHashHistory } from "@tanstack/react-router";
import { expect, onTestFinished, test, vi } from "vitest";
import { reloadIntoAccount } from "./reload-into-account";

test("the address of the next account is none that the router of this one hears of", () => {
  const { href } = window.location;
  const reloaded = vi.fn();
  const stay = (event: NavigateEvent) => {
    // Writing the new address fires this event too, as a "replace"; it must pass, or the hash
    // would stay unchanged.
    if (event.navigationType !== "reload") return;
    event.preventDefault();
    reloaded();
  };
  const { navigation } = window;
  navigation.addEventListener("navigate", stay);
  const history = createHashHistory();
  const hear = vi.fn();
  history.subscribe(hear);
  onTestFinished(() => {
    history.destroy();
    navigation.removeEventListener("navigate", stay);
    window.history.replaceState(null, "", href);
  });

  reloadIntoAccount({ route: "/library" });
  expect(reloaded).toHaveBeenCalledOnce();
  expect(window.location.hash).toBe("#/library");
  expect(hear).not.toHaveBeenCalled();
});
