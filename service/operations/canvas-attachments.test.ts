import { afterAll, beforeAll, expect, test } from "vitest";
import { newFile, storeFile } from "../files/files";
import { LAUNCH_PLAN, PRICING_QUESTIONS } from "../seeds/library";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("an attached file is open to the canvas's readers until it is removed", async () => {
  const place = { organization_id: "org_northwind", owner_id: "user_ana", size: 0 };
  const file = newFile(service, { ...place, filename: "plan.txt", content_type: "text/plain" });
  const { id: file_id } = storeFile(service, file, "Two days");
  const ana = service.as("user_ana");
  const ben = service.as("user_ben");
  const isOpenToBen = async () => {
    const params = { path: { file_id }, query: { redirect: false } };
    return (await ben.GET("/files/{file_id}/view", { params })).response.ok;
  };
  const attached = async () => {
    const { data } = await ben.GET("/canvas/{canvas_id}", { params: { path: { canvas_id: LAUNCH_PLAN } } });
    return data?.data.attachments?.map(({ data }) => data?.file?.filename);
  };
  expect(await isOpenToBen()).toBe(false);

  const { data } = await ana.POST("/canvas/{canvas_id}/attachments", {
    params: { path: { canvas_id: LAUNCH_PLAN } },
    body: { type: "file", file_id, name: "plan.txt" },
  });
  expect([await attached(), await isOpenToBen()]).toEqual([["plan.txt"], true]);

  const removeFrom = async (canvas_id: string) => {
    const path = { canvas_id, canvas_attachment_id: data?.data.id ?? "" };
    const url = "/canvas/{canvas_id}/attachments/{canvas_attachment_id}";
    return (await ana.DELETE(url, { params: { path } })).response.status;
  };
  expect(await removeFrom(PRICING_QUESTIONS)).toBe(404);
  expect(await removeFrom(LAUNCH_PLAN)).toBe(200);
  expect([await attached(), await isOpenToBen()]).toEqual([[], false]);
});
