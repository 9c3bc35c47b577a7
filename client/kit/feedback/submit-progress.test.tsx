/*
 * Steps through what `useSubmitProgressLine` gives, one round of timers at a time, and checks the
 * shown label beside the announced text. A flavor line changes the label alone: "Hm…" comes with
 * the announcement of the step before it.
 */
import { afterEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { useSubmitProgressLine } from "./submit-progress-line";

afterEach(() => {
  vi.useRealTimers();
});

function Line({ active, flavors }: { readonly active: boolean; readonly flavors?: string[] }) {
  const line = useSubmitProgressLine(active, ["Saving…", "Checking…"], flavors);
  return <output>{line && `${line.label} (${line.announcement})`}</output>;
}

test.each([
  [
    ["Hm…"],
    [
      "Saving… (Saving…)",
      "Hm… (Saving…)",
      "Checking… (Checking…)",
      "Hm… (Checking…)",
      "Checking… (Checking…)",
    ],
  ],
  [[], ["Saving… (Saving…)", "Checking… (Checking…)", "Checking… (Checking…)"]],
])("with the light-hearted lines %j only real steps are announced, in order", async (flavors, lines) => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  const screen = await render(<Line active flavors={flavors} />);
  const output = screen.getByRole("status").element();
  for (const line of lines) {
    await expect.poll(() => output.textContent).toBe(line);
    // Timers set during this run wait for the next pass. The last expected line repeats
    // "Checking…", as the line stays on its last step and doesn't start over.
    vi.runOnlyPendingTimers();
  }
  await screen.rerender(<Line active={false} flavors={flavors} />);
  expect(output.textContent).toBe("");
});
