import { afterAll, beforeAll, expect, test } from "vitest";
import { startTestService, type TestService } from "../testing";

let service: TestService;
beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("what one organisation's admins decided about models changes nothing for another", async () => {
  const modelsOf = async (userId: string) => {
    const { data } = await service.as(userId).GET("/organization/llm-models");
    const { models = [], org_models = [] } = data?.data ?? {};
    const scholar = models.find(({ value }) => value === "fjord-scholar");
    return [scholar?.enabled, scholar?.disabled_by_user?.id, org_models.map(({ label }) => label)];
  };
  expect(await modelsOf("user_ben")).toEqual([false, "user_ingrid", []]);
  expect(await modelsOf("user_ana_halden")).toEqual([true, undefined, []]);
});
