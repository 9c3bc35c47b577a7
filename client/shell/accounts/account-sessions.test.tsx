/*
 * Checks that switching and signing out both recover when the service can't be reached: the user
 * is told, and no switch stays marked.
 */
import { getDefaultStore } from "jotai";
import { expect, test } from "vitest";
import { accountSwitchAtom } from "@/client/core/storage/account-switch";
import { fakeService, unreachable } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { useAccountSessions } from "./use-account-sessions";

/**
 * The list of sessions is empty, so "ben" isn't in it; `switchTo` asks the service all the same.
 */
function Ways() {
  const { switchTo, signOutCurrent } = useAccountSessions();
  return (
    <>
      <button type="button" onClick={() => switchTo("ben")}>
        Switch
      </button>
      <button type="button" onClick={() => signOutCurrent()}>
        Sign out
      </button>
    </>
  );
}

test.each(["Switch", "Sign out"])(
  "%s says when the service can't be reached, and gives the window back",
  async (way) => {
    fakeService({
      "GET /auth/sessions": { data: [] },
      "POST /auth/sessions/activate": unreachable,
      "POST /auth/logout": unreachable,
    });
    const { getByRole, getByText } = await openView(<Ways />, { user: {} });
    await getByRole("button", { name: way }).click();
    await expect.element(getByText("Sorry, something went wrong. Please try again.")).toBeVisible();
    // `switchTo` sets the marker before its request, so it must have been cleared again. A failed
    // sign-out returns before its reload.
    expect(getDefaultStore().get(accountSwitchAtom)).toBeNull();
  },
);
