/*
 * Checks in a real browser that run payloads stay folded until asked for, and that an attachment
 * without content offers no button. A pill and a marker are each drawn once with content and once
 * without, so both cases are seen side by side.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openView } from "@/client/testing/open-view";
import { RunMarker } from "./run-marker";
import { TriggerContextPill } from "./trigger-context-pill";

test("what a run was given is read on demand, and what was given nothing has no button", async () => {
  await openView(
    <>
      <TriggerContextPill
        align="end"
        attachment={{ type: "trigger_context", kind: "github_issue_opened", payload: ' {"number":7}\n' }}
      />
      <RunMarker attachment={{ type: "run_workflow", prompt_context: "Look after it" }} />
      <TriggerContextPill
        align="end"
        attachment={{ type: "trigger_context", kind: "schedule", payload: " " }}
      />
      <RunMarker attachment={{ type: "run_workflow" }} />
    </>,
  );
  // Waits for the view to be drawn; the count of buttons after it is taken once and not retried.
  await expect.element(page.getByText("Schedule")).toBeVisible();
  expect(page.getByRole("button").all()).toHaveLength(2);

  const pill = page.getByRole("button", { name: "GitHub issue opened" });
  await userEvent.click(pill);
  await expect.element(pill).toHaveAttribute("aria-expanded", "true");
  // The payload has no blank after the colon, so finding one proves that the text was formatted.
  await expect.element(page.getByText('"number": 7')).toBeVisible();
  await userEvent.click(pill);
  // Closing takes the text out of the document, which is more than hiding it.
  await expect.element(page.getByText('"number": 7')).not.toBeInTheDocument();

  await userEvent.click(page.getByRole("button", { name: "Run" }));
  await expect.element(page.getByText("Look after it")).toBeVisible();
});
