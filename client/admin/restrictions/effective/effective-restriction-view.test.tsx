/*
 * Renders the restrictions dialog, already open, for one person and checks it against a fake
 * service. One test follows a policy from the default down to a single resource with its sources,
 * the other goes from a failed request through a retry to a missing policy. Both share one view,
 * whose user id has to match the one in `POLICY`.
 */
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { EffectiveAccess, RestrictionSource } from "@/api/types";
import { FeedbackDialogContext } from "@/client/core/ui/feedback-dialog";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { openView } from "@/client/testing/open-view";
import { EffectiveRestrictionView } from "./effective-restriction-view";

const POLICY = "GET /users/ben/effective_restriction_policy";
const northwind: RestrictionSource = { kind: "organization", id: "org_1", name: "Northwind" };
const design: RestrictionSource = { kind: "user_group", id: "design", name: "Design" };
/**
 * Wraps each source in the object shape that the service uses, so that a test can simply list them
 * after the value.
 */
const access = (value: EffectiveAccess["value"], ...sources: RestrictionSource[]): EffectiveAccess => ({
  value,
  sources: sources.map((source) => ({ source })),
});

const view = (
  <FeedbackDialogContext value={{ openFeedbackDialog: () => {}, closeFeedbackDialog: () => {} }}>
    <EffectiveRestrictionView open onOpenChange={() => {}} userId="ben" displayName="Ben Okafor" />
  </FeedbackDialogContext>
);

test("people see what holds in each app, and who has decided it", async () => {
  // The schema lists no systems, so Slack's name has to come from the policy itself.
  fakeService({
    "GET /restrictions/schema": { data: { systems: [], default_access_levels: [] } },
    "GET /groups/design": { data: { id: "design", name: "Design" } },
    [POLICY]: {
      data: {
        default_access: access("read_only", northwind),
        system_overrides: [
          {
            key: "slack",
            label: "Slack",
            access: access("read_only", northwind),
            resource_overrides: [
              {
                resource_type: "channel",
                resource_id: "launch",
                access: access([{ type: "post", label: "Post messages" }], design, design),
              },
            ],
          },
        ],
      },
    },
  });
  await openView(view, { user: {} });
  // The count follows the name directly because Slack's access equals the default and so has no
  // badge in between.
  const slack = page.getByRole("button", { name: "Slack 1 override" });
  await expect.element(slack).toBeVisible();
  await expect.element(page.getByText("Organization: Northwind")).toBeVisible();
  await userEvent.click(slack);
  const launch = page.getByRole("list", { name: "Slack overrides" }).getByRole("listitem");
  // The resource has no label, so its id is shown. Design is given twice as a source but appears
  // once. The texts run together because `toHaveTextContent` sees no gaps between elements, and
  // "Group: " is there only for screen readers.
  await expect.element(launch).toHaveTextContent("launchPost messagesInherited fromGroup: Design");
});

test("a policy that can't be read is asked for again; without one the organisation's rules apply", async () => {
  // The schema is refused for the whole test, which shows that the outcome rests on the policy
  // alone.
  const service = fakeService({
    "GET /restrictions/schema": () => refuse(500),
    [POLICY]: () => refuse(500),
  });
  await openView(view, { user: {} });
  await expect.element(page.getByText("Failed to load restrictions")).toBeVisible();
  // The answer is swapped before the click, so the retry is the first request to get it. A null
  // policy is a valid answer and not an error.
  service.answers[POLICY] = { data: null };
  await userEvent.click(page.getByRole("button", { name: "Try again" }));
  await expect.element(page.getByText("No configured restrictions")).toBeVisible();
});
