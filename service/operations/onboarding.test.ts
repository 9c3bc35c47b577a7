/*
 * Checks the onboarding checklist, the answers to its questions and the completion of an
 * organisation's setup, through a running service shared by all tests. The tests use different
 * people for the most part, so that what one does leaves the starting state of another alone.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { startTestService, type TestService } from "../testing";

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

const statusOf = async (userId: string) => (await service.as(userId).GET("/onboarding/status")).data?.data;

test("the checklist knows what a person did, and what others did for the organisation", async () => {
  const tomas = service.as("user_tomas");
  // Tomas has done nothing yet, so the two true values come from what others did in his
  // organisation.
  expect(await statusOf("user_tomas")).toMatchObject({
    has_sent_first_message: false,
    has_created_agent: false,
    has_connected_chat_platform: true,
    has_invited_members: true,
  });
  expect(await statusOf("user_ana_halden")).toMatchObject({ has_connected_chat_platform: false });

  // Creating an agent has to turn only its own flag. The canvas comes with a default chat, but the
  // first message counts only once Tomas posts one.
  const { data: canvas } = await tomas.POST("/canvas/", { body: { canvas_type: "agent" } });
  const path = { canvas_id: canvas?.data.id ?? "" };
  const { data: chat } = await tomas.GET("/canvas/{canvas_id}/default_chat", { params: { path } });
  expect(await statusOf("user_tomas")).toMatchObject({
    has_sent_first_message: false,
    has_created_agent: true,
  });
  await tomas.POST("/chats/{chat_id}/messages", {
    params: { path: { chat_id: chat?.data?.id ?? "" } },
    body: { message: { content: [{ type: "text", text: "Hello" }] } },
  });
  expect(await statusOf("user_tomas")).toMatchObject({ has_sent_first_message: true });
});

test("people who were invited count before they come", async () => {
  const invitedBefore = (await statusOf("user_wren"))?.has_invited_members;
  const body = { email: "kim@larkspur.example", role: "member" } as const;
  await service.as("user_wren").POST("/invitations", { body });
  const invitedNow = (await statusOf("user_wren"))?.has_invited_members;
  expect([invitedBefore, invitedNow]).toEqual([false, true]);
});

test("an answer takes the place of the one before, for this person alone", async () => {
  const tomas = service.as("user_tomas");
  const answer = (question_name: string, answer: string) =>
    tomas.POST("/qa/answers", { body: { question_name, answer } });
  const stored = async (userId = "user_tomas") => (await service.as(userId).GET("/qa/answers")).data?.data;
  await answer("role", "design,sales");
  await answer("first_help", "writing");
  await answer("role", "sales");
  // "role" was answered again last, yet it still comes first and appears once, with the new value.
  expect(await stored()).toEqual([
    { question_name: "role", answer: "sales" },
    { question_name: "first_help", answer: "writing" },
  ]);
  expect(await stored("user_ben")).toEqual([]);
  // `sales` and `writing` were accepted alone above, so here it is the addition that gets the
  // whole answer refused. The third question doesn't exist.
  for (const [question, values] of [
    ["role", "sales,pilot"],
    ["first_help", "writing,answers"],
    ["shoe_size", "44"],
  ] as const) {
    expect((await answer(question, values)).response.status).toBe(422);
  }
  // An empty answer removes the stored one. That "writing" is still there also shows that the
  // refused answers changed nothing.
  await answer("role", "");
  expect(await stored()).toEqual([{ question_name: "first_help", answer: "writing" }]);
});

test("an organisation is set up once, by one of its admins", async () => {
  const finish = async (userId: string, time: string) =>
    (await service.as(userId).PATCH("/organization", { body: { onboarding_completed_at: time } })).data?.data
      .onboarding_completed_at;
  // Theo is refused, so there is no data to read a time from. Wren's first time is then stored,
  // and her second request is answered with that first time.
  expect(await finish("user_theo", "2026-10-01T08:00:00.000Z")).toBeUndefined();
  expect(await finish("user_wren", "2026-10-02T08:00:00.000Z")).toBe("2026-10-02T08:00:00.000Z");
  expect(await finish("user_wren", "2026-10-03T08:00:00.000Z")).toBe("2026-10-02T08:00:00.000Z");
});
