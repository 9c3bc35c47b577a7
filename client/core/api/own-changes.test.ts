/*
 * Tests in which order the window's own changes reach the service, and when changes by others are
 * read again. The faked service holds every answer back until a test releases it, so `asked` shows
 * which requests were sent at once and which still wait. The record of changes under way is shared
 * by the whole module, so each test answers all its requests before it ends.
 */
import { expect, test, vi } from "vitest";
import { fakeService } from "@/client/testing/fake-service";
import { apiClient } from "./api-client";
import { readOthersChange } from "./own-changes";

/** A service that answers when the test says so. */
function slowService() {
  const answers: (() => void)[] = [];
  // Each request adds a function that answers it, in the order in which requests arrive.
  const answer = () => new Promise<Response>((resolve) => answers.push(() => resolve(Response.json({}))));
  const service = fakeService({
    "PATCH /organization": answer,
    "PATCH /users/me": answer,
    "POST /skills/memo_1/install": answer,
    "DELETE /skills/memo_1/install": answer,
  });
  return { ...service, answers };
}

const rename = (name: string) => apiClient.PATCH("/organization", { body: { name } });
const skill = { params: { path: { canvas_id: "memo_1" } } };

test("of two quick changes of one thing the later one comes last, and holds up no other thing", async () => {
  const { asked, answers } = slowService();
  const changes = [
    rename("On"),
    rename("Off"),
    apiClient.POST("/skills/{canvas_id}/install", skill),
    apiClient.DELETE("/skills/{canvas_id}/install", skill),
    apiClient.PATCH("/users/me", { body: { title: "Writer" } }),
  ];
  // The second rename and the DELETE wait, each for the earlier change at its own address; the
  // title has another address and goes ahead.
  const atOnce = ["PATCH /organization", "POST /skills/memo_1/install", "PATCH /users/me"];
  await expect.poll(() => asked()).toEqual(atOnce);
  // `splice(0)` empties the list, so the next round releases only requests that came since.
  for (const answer of answers.splice(0)) answer();
  await expect
    .poll(() => asked())
    .toEqual([...atOnce, "PATCH /organization", "DELETE /skills/memo_1/install"]);
  for (const answer of answers.splice(0)) answer();
  await Promise.all(changes);
});

test("a change that is given up while it waits lets no later one overtake the first", async () => {
  const { asked, answers } = slowService();
  const typing = new AbortController();
  const first = rename("On");
  const givenUp = apiClient.PATCH("/organization", { body: { name: "O" }, signal: typing.signal });
  const last = rename("Off");
  const other = apiClient.PATCH("/users/me", { body: { title: "Writer" } });
  await expect.poll(() => asked()).toEqual(["PATCH /organization", "PATCH /users/me"]);
  typing.abort();
  await expect(givenUp).rejects.toThrow();
  // The change given up was never sent, and the last one still waits for the first, which has no
  // answer yet.
  expect(asked()).toHaveLength(2);
  for (const answer of answers.splice(0)) answer();
  await expect.poll(() => asked()).toHaveLength(3);
  for (const answer of answers.splice(0)) answer();
  await Promise.all([first, last, other]);
});

test("a later change is sent although the page is closed before the earlier one is answered", async () => {
  const { asked, answers } = slowService();
  const changes = [rename("On"), rename("Off")];
  await expect.poll(() => asked()).toHaveLength(1);
  // Frees the second rename from its wait, and lets the third, made afterwards, go without one.
  window.dispatchEvent(new Event("pagehide"));
  changes.push(rename("On again"));
  await expect.poll(() => asked()).toHaveLength(3);
  // Resets the flag that the page was left; otherwise changes in later tests wouldn't wait for
  // each other.
  window.dispatchEvent(new Event("pageshow"));
  for (const answer of answers) answer();
  await Promise.all(changes);
});

test("what others change while an own change is on its way is read again once that is answered", async () => {
  const { answers } = slowService();
  const change = rename("Mine");
  // Once the service has the request, the change counts as under way; only then does
  // `readOthersChange` plan a second read.
  await expect.poll(() => answers).toHaveLength(1);
  const read = vi.fn();
  readOthersChange(read);
  expect(read).toHaveBeenCalledTimes(1);
  answers[0]?.();
  await change;
  await expect.poll(() => read.mock.calls).toHaveLength(2);
  readOthersChange(read);
  // With nothing under way it reads just once, which makes three.
  expect(read).toHaveBeenCalledTimes(3);
});
