/*
 * Plays through what somebody may do between pressing a button and the late answer that wants to
 * lead to another page. Each case opens the page anew, presses the button, acts, and then gives
 * the answer by hand. Both the returned boolean and the final address are checked.
 */
import { Link } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openView } from "@/client/testing/open-view";
import { useNavigateFromHere } from "./use-navigate-from-here";

/**
 * Set when the button is pressed and called by the test later, which puts the moment of the answer
 * in the test's hands.
 */
let answer: () => Promise<boolean>;

function Automation() {
  const navigateFromHere = useNavigateFromHere();
  const run = () => {
    // Has to run at the press, since it notes the current path and the focused form; in the answer
    // it would compare the later state with itself.
    const navigate = navigateFromHere();
    answer = () => navigate({ href: "/runs/1" });
  };
  return (
    <>
      <form>
        <input aria-label="Name of the run" />
        <button type="button" onClick={run}>
          Run now
        </button>
      </form>
      <input aria-label="Instructions" />
      <Link to={"/m/plan" as never}>Plan</Link>
      <Link to={"." as never} search={{ view: "mine" } as never}>
        Mine
      </Link>
    </>
  );
}

const field = (name: string) => page.getByRole("textbox", { name });
const link = (name: string) => page.getByRole("link", { name });

test.each([
  { meanwhile: "nobody did anything", act: () => undefined, to: "/runs/1" },
  { meanwhile: "the same page shows another view", act: () => link("Mine").click(), to: "/runs/1" },
  { meanwhile: "a field has the focus only", act: () => field("Instructions").click(), to: "/runs/1" },
  { meanwhile: "the same form was written in", act: () => type("Name of the run"), to: "/runs/1" },
  { meanwhile: "somebody writes elsewhere", act: () => type("Instructions"), to: "/automation" },
  { meanwhile: "another page was opened", act: () => link("Plan").click(), to: "/m/plan" },
])("a late answer leads to $to when $meanwhile", async ({ act, to }) => {
  const { router, address } = await openView(<Automation />, { address: "/automation" });
  await page.getByRole("button", { name: "Run now" }).click();
  await act();
  // A link that was clicked must have finished its own navigation before the answer comes, or the
  // two would overlap.
  await expect.poll(() => router.state.status).toBe("idle");
  expect(await answer()).toBe(to === "/runs/1");
  await expect.poll(address).toBe(to);
});

/**
 * The letter is what counts as writing: it fires an input event, which the click that gives the
 * focus doesn't.
 */
async function type(name: string): Promise<void> {
  await field(name).click();
  await userEvent.keyboard("a");
}
