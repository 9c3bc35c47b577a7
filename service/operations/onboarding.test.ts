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
  expect(await statusOf("user_tomas")).toMatchObject({
    has_sent_first_message: false,
    has_created_agent: false,
    has_connected_chat_platform: true,
    has_invited_members: true,
  });
  expect(await statusOf("user_ana_halden")).toMatchObject({ has_connected_chat_platform: false });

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
