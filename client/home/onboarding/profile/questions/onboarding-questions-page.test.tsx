/*
 * Runs the questions page in a real browser against a fake service, and checks which answers are
 * posted and that `/home` is reached at the end. `openPage` mounts the page at its route and hands
 * back the posted bodies in the order in which they came.
 */
import { Outlet } from "@tanstack/react-router";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { fakeService } from "@/client/testing/fake-service";
import { ana, openView } from "@/client/testing/open-view";
import { OnboardingQuestionsPage } from "./onboarding-questions-page";

const options = [
  { value: "a", label: "First" },
  { value: "b", label: "Second" },
];
const QUESTIONS = [
  { question_name: "many", title: "Which ones?", allows_multiple_answers: true, options },
  { question_name: "one", title: "Which one?", allows_multiple_answers: false, options },
];

async function openPage(questions: typeof QUESTIONS) {
  const answers: unknown[] = [];
  const service = fakeService({
    "GET /qa/questions": { data: questions },
    "POST /qa/answers": async (request: Request) => {
      // The body of a request can be read only once, so it is kept here and then echoed from the
      // list.
      answers.push(await request.json());
      return Response.json({ data: answers.at(-1) });
    },
    "PATCH /users/me": { data: ana },
  });
  const view = await openView(<Outlet />, {
    address: "/onboarding/final",
    user: { role: "member" },
    pages: { "/onboarding/final": { component: OnboardingQuestionsPage }, "/home": {} },
  });
  return { ...view, service, answers };
}

test("questions are answered by keys one after the other, and the last answer opens the home page", async () => {
  const { address, answers } = await openPage(QUESTIONS);
  const onwards = page.getByRole("button", { name: "Continue" });
  await expect.element(onwards).toBeDisabled();
  await page.getByText("Second").click();
  // Enter is pressed on the box itself and bubbles up to the tile's label, which handles the key.
  (page.getByRole("checkbox", { name: "First" }).element() as HTMLElement).focus();
  await userEvent.keyboard("{Enter}");
  await onwards.click();

  await expect.element(page.getByRole("heading", { name: "Which one?" })).toBeVisible();
  await page.getByRole("button", { name: "Back" }).click();
  await expect.element(page.getByRole("checkbox", { name: "Second" })).toBeChecked();
  await onwards.click();
  await page.getByText("First").click();
  // With one answer allowed, this press replaces "a", so that only "b" is posted.
  await page.getByText("Second").click();
  await onwards.click();
  await expect.poll(address).toBe("/home");
  // "b" comes before "a" because values keep the order of the presses. The first question appears
  // twice, since going back and continuing posts it again.
  expect(answers).toEqual([
    { question_name: "many", answer: "b,a" },
    { question_name: "many", answer: "b,a" },
    { question_name: "one", answer: "b" },
  ]);
});

test("without questions nobody is held up", async () => {
  const { address, service } = await openPage([]);
  await expect.poll(address).toBe("/home");
  expect(service.asked()).toEqual(["GET /qa/questions", "PATCH /users/me"]);
});
