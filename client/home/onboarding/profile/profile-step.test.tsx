/*
 * Drives the profile step against a fake service that gathers what is patched on the user and
 * holds each posted answer open until the test finishes it. With that hold the tests set the order
 * of replies: answers to one question go out one after another, while another question doesn't
 * wait. The rest covers failed answers, coming back to the step, fields kept by a directory, and
 * the name on the preview card.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { page } from "vitest/browser";
import type { CurrentUser, OnboardingAnswer } from "@/api/types";
import { fakeService, refuse } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { ProfilePreviewCard } from "./profile-preview-card";
import { ProfileStep } from "./profile-step";

const done = { id: "org_1", name: "Northwind", onboarding_completed_at: "2026-09-14T08:30:00Z" };
/**
 * One question takes several answers and the other just one, so both ways of choosing are met.
 */
const QUESTIONS = [
  {
    question_name: "role",
    title: "What is your role?",
    allows_multiple_answers: true,
    options: [
      { value: "design", label: "Design", icon: "IconPalette" },
      { value: "sales", label: "Sales", icon: "IconOfALaterVersion" },
    ],
  },
  {
    question_name: "first_help",
    title: "What first?",
    allows_multiple_answers: false,
    options: [
      { value: "notes", label: "Notes" },
      { value: "writing", label: "Writing" },
    ],
  },
];

async function openStep(user: Partial<CurrentUser> = {}, stored: OnboardingAnswer[] = []) {
  const person = { ...ana, timezone: "Europe/Oslo", organization: done, ...user };
  // Patches are merged here, so a test sees the last value of each field but not how often it was
  // sent.
  const saved: Record<string, unknown> = {};
  // Listed in order of arrival. Calling finish with nothing accepts the answer; passing a
  // response, such as a refusal, sends that instead.
  const posts: { readonly answer: OnboardingAnswer; readonly finish: (response?: Response) => void }[] = [];
  fakeService({
    "GET /qa/questions": { data: QUESTIONS },
    "GET /qa/answers": { data: stored },
    "POST /qa/answers": async (request: Request) => {
      // Read before the post is listed, so an entry always has its answer.
      const answer = await request.json();
      return new Promise<Response>((resolve) => {
        posts.push({ answer, finish: (response = Response.json({ data: answer })) => resolve(response) });
      });
    },
    "PATCH /users/me": async (request: Request) => {
      Object.assign(saved, await request.json());
      return Response.json({ data: { ...person, ...saved } });
    },
  });
  const view = await openView(<Outlet />, {
    address: "/onboarding/profile",
    user: person,
    pages: { "/onboarding/profile": { component: ProfileStep }, "/onboarding/connect": {} },
  });
  // A function and not a list, so that polling reads the posts afresh each time.
  return { ...view, saved, posts, answers: () => posts.map(({ answer }) => answer.answer) };
}

/**
 * Finds any button by its exact name, the one that continues included.
 */
const chip = (name: string) => page.getByRole("button", { name, exact: true });

test("a slow earlier answer can't overwrite the newest, which names the role", async () => {
  const { saved, posts, answers } = await openStep();
  await chip("Design").click();
  await chip("Sales").click();
  // Another question doesn't wait for this one.
  await chip("Notes").click();
  // The click on "Sales" is held back behind the open "design", while "notes" went straight out.
  await expect.poll(answers).toEqual(["design", "notes"]);
  posts[0]?.finish();
  await expect.poll(answers).toEqual(["design", "notes", "design,sales"]);
  // The third post is "design,sales". The title is the label of the role added last, not the
  // joined values.
  posts[2]?.finish();
  await expect.poll(() => saved).toEqual({ title: "Sales" });
});

test("an answer that fails is told, stays chosen, and doesn't hold up the next", async () => {
  const { saved, posts, answers } = await openStep({}, [{ question_name: "role", answer: "design" }]);
  // Waits until the stored answer is drawn, so that the next click adds to it and sends
  // "design,sales".
  await expect.element(chip("Design")).toHaveAttribute("aria-pressed", "true");
  await chip("Sales").click();
  await expect.poll(answers).toEqual(["design,sales"]);
  posts[0]?.finish(refuse(500));
  await expect.element(page.getByText("Refused")).toBeVisible();
  await expect.element(chip("Sales")).toHaveAttribute("aria-pressed", "true");
  // Both are chosen at this point, so this click leaves "sales" and the next one leaves nothing.
  await chip("Design").click();
  await chip("Sales").click();
  // The refused post no longer blocks, so "sales" is out; the empty answer waits until that one is
  // finished.
  await expect.poll(answers).toEqual(["design,sales", "sales"]);
  posts[1]?.finish();
  await expect.poll(answers).toEqual(["design,sales", "sales", ""]);
  posts[2]?.finish();
  // An empty answer leaves the title as it was.
  await expect.poll(() => saved).toEqual({ title: "Sales" });
});

test("who comes back sees what they chose a moment ago", async () => {
  const { router } = await openStep({}, [{ question_name: "first_help", answer: "notes" }]);
  // This post is never finished and the service goes on answering "notes", so the choice seen
  // later must come from the client.
  await chip("Writing").click();
  await chip("Continue to connections").click();
  // The step has to be gone before going back, or the old page could satisfy the checks below.
  await expect.element(chip("Writing")).not.toBeInTheDocument();
  router.history.back();
  await expect.element(chip("Writing")).toHaveAttribute("aria-pressed", "true");
  await expect.element(chip("Notes")).toHaveAttribute("aria-pressed", "false");
});

test("what a directory keeps isn't changed here", async () => {
  // Name and title are marked as synced, the description is not.
  const { saved, posts } = await openStep({
    directory_managed: true,
    organization: { ...done, scim_synced_attributes: { name: true, title: true } },
  });
  await expect.element(page.getByLabelText("First name")).toBeDisabled();
  await expect.element(page.getByRole("note").first()).toHaveAccessibleName(/directory sync/);
  await chip("Sales").click();
  await expect.poll(() => posts.length).toBe(1);
  // The role's answer is accepted here, which would otherwise be followed by a new title.
  posts[0]?.finish();
  await page.getByLabelText("About you (optional)").fill("Everything");
  // The match is exact, so a title saved alongside would fail it.
  await expect.poll(() => saved).toEqual({ description: "Everything" });
});

// In turn: markup is shown as plain text, blank names give way to the email, and with nothing at
// all the card says "You".
test.each([
  [{ first_name: "<b>Ana</b>", last_name: null, email: "ana@northwind.example" }, "<b>Ana</b>"],
  [{ first_name: " ", last_name: "", email: "ana@northwind.example" }, "ana@northwind.example"],
  [{ email: "" }, "You"],
])("the preview of %o is called %s", async (user, name) => {
  // The card is hidden from assistive technology, so the check below goes by text and not by role.
  await openView(<ProfilePreviewCard user={user} pictureUrl={null} />);
  await expect.element(page.getByText(name, { exact: true })).toBeVisible();
});
