/*
 * The tests plan a meeting through the trial desk's form and then look at it as a client would,
 * through the calendar, canvas and chat endpoints. They share one running service, so each new
 * plan also has to end the meeting left by the one before.
 */
import { afterAll, beforeAll, expect, onTestFinished, test } from "vitest";
import { listenToChat } from "../assistant/chat-listener";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
  service.trialDesk.change({ assistant_speed: 1000 });
});
afterAll(() => service.stop());

/**
 * `fetch` doesn't reject on an error status, so a refused plan shows only in the returned response
 * or in what is missing later.
 */
const plan = (value: string) =>
  fetch(`${service.address}/trial-desk`, {
    method: "POST",
    body: new URLSearchParams({ do: "meeting", person: "user_ana", value }),
  });

async function comingEvents() {
  const now = service.clock.now();
  // The meeting starts 60 seconds after it was planned, so a window of 61 seconds still holds it.
  const query = { time_min: new Date(now).toISOString(), time_max: new Date(now + 61_000).toISOString() };
  const { data } = await service.as("user_ana").GET("/calendar/events", { params: { query } });
  // Drops meetings that have begun, among them an earlier plan whose start was moved back to the
  // present.
  return (data?.data ?? []).filter(({ start_at }) => Date.parse(start_at) > now);
}

const canvasesOf = async (eventId: string) => {
  const query = { calendar_event_external_id: [eventId], view: "all" as const, folder_id: "all", size: 1 };
  return (await service.as("user_ana").GET("/canvas/", { params: { query } })).data?.data ?? [];
};

test("a meeting can be had in a minute, without notes or with a canvas that somebody was invited to long ago", async () => {
  expect((await plan("without-notes")).status).toBe(200);
  const [first, ...others] = await comingEvents();
  expect(others).toEqual([]);
  expect(await canvasesOf(first?.id ?? "")).toEqual([]);
  // Both values must occur: some guests have an account and at least one has none.
  expect(new Set(first?.guests?.map(({ user }) => user === null))).toEqual(new Set([true, false]));

  await plan("with-notes");
  // Finding just one event shows that the first meeting was ended, not merely joined by a second.
  const [second, ...olderOnes] = await comingEvents();
  expect(olderOnes).toEqual([]);
  expect(second?.id).not.toBe(first?.id);
  const [canvas] = await canvasesOf(second?.cross_calendar_occurrence_id ?? "");
  const path = { canvas_id: canvas?.id ?? "" };
  const { data } = await service.as("user_ana").GET("/canvas/{canvas_id}", { params: { path } });
  const invitation = data?.data.permissions?.find(
    ({ grantee_type }) => grantee_type === "pending_invitation",
  );
  // Without an invitation this is NaN, which is less than nothing, so the check below fails as it
  // should.
  const sentAt = Date.parse(invitation?.invitation_sent_at ?? "");
  expect(sentAt).toBeLessThan(service.clock.now() - 24 * 3_600_000);
});

test("in a chat that only reads, the assistant tells of the meeting", async () => {
  await plan("with-notes");
  const [event] = await comingEvents();
  const [canvas] = await canvasesOf(event?.id ?? "");
  const ana = service.as("user_ana");
  const body = { canvas_id: canvas?.id ?? "", mode: "read_only" } as const;
  const chat_id = (await ana.POST("/chats", { body })).data?.data.id ?? "";
  // Listening starts before the message is sent, so no commit can be missed.
  const listener = listenToChat(service, "user_ana", chat_id);
  onTestFinished(listener.leave);
  await ana.POST("/chats/{chat_id}/messages", {
    params: { path: { chat_id } },
    body: { message: { content: [{ type: "text", text: "What did I miss?" }] } },
  });
  // The person's own message and assistant messages without text are passed over.
  for (;;) {
    const { role, content } = await listener.next("message_commit");
    const text = content.map((block) => (block.type === "text" ? block.text : "")).join("");
    if (role !== "assistant" || !text) continue;
    expect(text).toMatch(/Beta questions with Halden Freight.*Ana Ruiz/);
    // This question stands only in the canvas, so the assistant must have read the notes and not
    // just the calendar.
    expect(text).toContain("Who answers support mail on the weekend?");
    return;
  }
});
