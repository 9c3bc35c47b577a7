/*
 * Checks that one press leads to one run of an action, through a small button wired to the hook.
 * The two tests reach different guards: the click's count within a row, and the mark that is held
 * while an action runs or after it has succeeded.
 */
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { GENERIC_ERROR_MESSAGE } from "@/client/core/api/api-error";
import { openView } from "@/client/testing/open-view";
import { Button } from "./button";
import { useOneAtATime } from "./use-one-at-a-time";

function Switch({ action, endsWithSuccess }: { action: () => Promise<void>; endsWithSuccess?: boolean }) {
  // `run` catches a failure and shows it itself, which is why the button may drop its promise.
  const { isRunning, run } = useOneAtATime({ endsWithSuccess });
  return (
    <Button aria-busy={isRunning} onClick={(click) => void run(action, click)}>
      Activate
    </Button>
  );
}

const button = page.getByRole("button", { name: "Activate" });

test("a double click acts once, also where the first click's action ends between the two", async () => {
  const action = vi.fn(async () => undefined);
  await openView(<Switch action={action} />);
  // The action ends at once, so the mark may be free again by the second click; its `detail` of 2
  // is what stops it.
  await button.dblClick();
  expect(action).toHaveBeenCalledTimes(1);
  await button.click();
  expect(action).toHaveBeenCalledTimes(2);
});

test("a form that closes once it was sent can be sent again only after a failure, which is told", async () => {
  const action = vi.fn().mockRejectedValueOnce(new Error()).mockResolvedValue(undefined);
  await openView(<Switch action={action} endsWithSuccess />);
  await button.click();
  await expect.element(page.getByText(GENERIC_ERROR_MESSAGE)).toBeVisible();
  // Clicks made by script carry a `detail` of 0, so only the held mark turns the second and third
  // away.
  for (let press = 0; press < 3; press += 1) (button.element() as HTMLElement).click();
  // Stays true after the success, since `endsWithSuccess` returns before the release. The two
  // calls are the failed one and this one.
  await expect.element(button).toHaveAttribute("aria-busy", "true");
  expect(action).toHaveBeenCalledTimes(2);
});
