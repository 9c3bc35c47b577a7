/*
 * Checks who is told that an answer has become old. Onlookers are put on the test service's store
 * directly, while the changes go through its HTTP client, so the path from request to notice is
 * covered. Each test waits until the expected onlooker has heard, and then looks at those who
 * should have heard nothing. All tests share one service, so what one changes stays for the next.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { startTestService, type TestService } from "../testing";
import { type AnswerPath, onAnswerChange } from "./answer-changes";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

type Client = ReturnType<TestService["as"]>;

/**
 * Not created here, so the service must start with it. Ben must be able to open it, or the first
 * case would never reach him.
 */
const RELEASE_DAY = { canvas_id: "memo_01releaseday00000000000000" };

/** What Ana, an admin, does, and an answer that shows it. */
const CHANGES: readonly (readonly [
  what: string,
  change: (ana: Client) => Promise<unknown>,
  answer: AnswerPath,
])[] = [
  [
    "a canvas's title",
    (ana) =>
      ana.PATCH("/canvas/{canvas_id}", { params: { path: RELEASE_DAY }, body: { title: "Day of days" } }),
    "/canvas/",
  ],
  [
    "a new canvas",
    (ana) => ana.POST("/canvas/", { body: { title: "Plan", folder_id: "folder_product" } }),
    "/canvas/",
  ],
  [
    "a link in a folder",
    (ana) =>
      ana.POST("/folders/{folder_id}/resources", {
        params: { path: { folder_id: "folder_product" } },
        body: [{ type: "url", url: "https://example.com", name: "Example" }],
      }),
    "/folders/{folder_id}/resources",
  ],
  ["a person's name", (ana) => ana.PATCH("/users/me", { body: { first_name: "Anna" } }), "/users/by_ids"],
  ["the organisation's name", (ana) => ana.PATCH("/organization", { body: { name: "North" } }), "/users/me"],
  ["a group", (ana) => ana.POST("/groups", { body: { name: "Night shift" } }), "/groups"],
  [
    "a model that is switched off",
    (ana) =>
      ana.PATCH("/organization/llm-models/{model_id}", {
        params: { path: { model_id: "korvel-deep-next" } },
        body: { enabled: false },
      }),
    "/organization/llm-models",
  ],
  [
    "restrictions",
    (ana) =>
      ana.PATCH("/restrictions/organization", {
        body: { policy: { version: 1, default_access: "read_only", system_overrides: [] } },
      }),
    "/restrictions/organization",
  ],
];

/**
 * Gathers what one onlooker hears. A set is enough, since the tests ask whether an answer was told
 * and not how often. Call `end` when done: otherwise the listeners stay on the store that later
 * tests use.
 */
function watch(userId: string, clientSessionId: string | null = null) {
  const heard = new Set<AnswerPath>();
  const end = onAnswerChange(service.store, { userId, clientSessionId }, (answers) => {
    for (const answer of answers) heard.add(answer);
  });
  return { heard, end };
}

test.each(CHANGES)("%s reaches colleagues, and no other organisation", async (_, change, answer) => {
  // Both watches begin before the change, since a listener hears only of what happens after it was
  // added.
  const [ben, stranger] = [watch("user_ben"), watch("user_ana_halden")];
  await change(service.as("user_ana"));
  // Polls because the notice may come after the request has been answered.
  await expect.poll(() => [...ben.heard]).toContain(answer);
  // Only the answer of this case is checked, so other answers that the stranger may hear don't
  // fail it.
  expect([...stranger.heard].filter((each) => each === answer)).toEqual([]);
  for (const { end } of [ben, stranger]) end();
});

test("what only one person sees is told to their other windows alone", async () => {
  // Names the window that acts. It has to match the session id of the first onlooker below, or
  // that window would count as another one.
  const headers = { "Korvel-Client-Info": 'session_id="window_1"' };
  // The acting window, a second window of the same person, and a colleague.
  const [here, besideIt, ben] = [
    watch("user_ana", "window_1"),
    watch("user_ana", "window_2"),
    watch("user_ben"),
  ];
  const ana = service.as("user_ana");
  const { data } = await ana.POST("/canvas/", { body: { title: "Diary" }, headers });
  const item_id = data?.data.id ?? "";
  await ana.POST("/users/me/pinned-items", { body: { item_type: "canvas", item_id }, headers });
  await expect.poll(() => [...besideIt.heard]).toContain("/users/me/pinned-items");
  // The acting window already knows what it did. Ben hears nothing either: pins are told to their
  // owner alone, and the canvas was not shared with him.
  expect([...here.heard, ...ben.heard]).toEqual([]);
  for (const { end } of [here, besideIt, ben]) end();
});

test("an automation that a colleague turns on shows to whoever can open it", async () => {
  const ana = service.as("user_ana");
  const created = await ana.POST("/blueprints", {
    body: { type: "agent", name: "Digest", triggers: [], enabled: false },
  });
  // The same id serves as `canvas_id` for the permissions and as `blueprint_id` for the later
  // change.
  const id = created.data?.data.canvas_id ?? "";
  await ana.PUT("/canvas/{canvas_id}/permissions", {
    params: { path: { canvas_id: id } },
    body: {
      permissions: [
        { grantee_type: "user", grantee_user_id: "user_ana", permission_level: "owner" },
        { grantee_type: "user", grantee_user_id: "user_ben", permission_level: "viewer" },
      ],
    },
  });
  // Watching starts only after Ben has been given access, so what he hears comes from turning the
  // automation on and not from the new grant.
  const [ben, mila] = [watch("user_ben"), watch("user_mila")];
  const schedule = { type: "rrule", rrule_expression: "FREQ=DAILY", timezone: "UTC" } as const;
  await ana.PATCH("/blueprints/{blueprint_id}", {
    params: { path: { blueprint_id: id } },
    body: { type: "agent", enabled: true, triggers: [{ ...schedule, start_at: "2030-01-01T09:00:00Z" }] },
  });
  await expect.poll(() => [...ben.heard]).toContain("/canvas/");
  // Mila was given no permission, so the canvas behind the automation doesn't open for her.
  expect([...mila.heard]).toEqual([]);
  for (const { end } of [ben, mila]) end();
});
