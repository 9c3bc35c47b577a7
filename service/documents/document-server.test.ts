import { HocuspocusProvider, HocuspocusProviderWebsocket } from "@hocuspocus/provider";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { WebSocket } from "ws";
import { canvases } from "../records/canvases";
import { LAUNCH_PLAN, PRESS_KIT, SALARY_REVIEW } from "../seeds/library";
import { startTestService, type TestService } from "../testing";
import { documentName } from "./document-name";

let service: TestService;
const open: { destroy(): void }[] = [];

beforeEach(async () => {
  service = await startTestService();
});
afterEach(async () => {
  for (const each of open.splice(0)) each.destroy();
  await service.stop();
});

async function openDocument(personId: string, canvasId: string) {
  const { data } = await service.as(personId).POST("/websockets/auth/create");
  const websocketProvider = new HocuspocusProviderWebsocket({
    url: `${service.address.replace("http", "ws")}/ws`,
    WebSocketPolyfill: WebSocket,
  });
  const heard: string[] = [];
  const provider = new HocuspocusProvider({
    websocketProvider,
    name: documentName({ orgId: "org_northwind", memoId: canvasId, isActionItems: false }),
    token: data?.data.token ?? "",
    onAuthenticated: ({ scope }) => heard.push(scope),
    onAuthenticationFailed: () => heard.push("refused"),
    onStateless: ({ payload }) => heard.push(payload),
  });
  provider.attach();
  open.push(provider, websocketProvider);
  await vi.waitFor(() => expect(heard).not.toEqual([]));
  return { provider, heard, text: provider.document.getText("test") };
}

test("what one person writes reaches the other and is there after everybody left", async () => {
  const ana = await openDocument("user_ana", LAUNCH_PLAN);
  const ben = await openDocument("user_ben", LAUNCH_PLAN);
  ana.text.insert(0, "Fourteen teams");
  await vi.waitFor(() => expect(ben.text.toString()).toBe("Fourteen teams"));
  ben.provider.sendStateless("korvel:hello");
  await vi.waitFor(() =>
    expect([ana.heard.at(-1), ben.heard.at(-1)]).toEqual(["korvel:hello", "korvel:hello"]),
  );
  for (const each of open.splice(0)) each.destroy();
  const later = await openDocument("user_mila", LAUNCH_PLAN);
  await vi.waitFor(() => expect(later.text.toString()).toBe("Fourteen teams"));
});

test("a document opens only as far as its canvas does", async () => {
  expect((await openDocument("user_ben", SALARY_REVIEW)).heard).toEqual(["refused"]);
  const grants = canvases(service.store).get(PRESS_KIT)?.grants ?? [];
  const readers = grants.map((grant) => ({ ...grant, permission_level: "viewer" as const }));
  canvases(service.store).patch(PRESS_KIT, { grants: readers });
  expect((await openDocument("user_ben", PRESS_KIT)).heard).toEqual(["readonly"]);
});
