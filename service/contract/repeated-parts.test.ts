/*
 * Asks a running service for the same canvas list three times: with a bare fetch, through the
 * shared client as plain text, and through that client as data. The first answer is the measure
 * for the others: the second must be shorter, the third must equal it.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { createApiClient } from "@/shared/service-client/create-api-client";
import { signInDesktop } from "../sessions/sessions";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("a list that says once who has access reads like one that says it again and again", async () => {
  const token = signInDesktop(service, "user_ana");
  const { fetchClient } = createApiClient({
    baseUrl: `${service.address}/api`,
    getAccessToken: async () => token,
    getAppInfoHeader: async () => ({}),
    onSignOut: () => {},
    on418Response: () => {},
  });
  const query = { size: 50 };
  const written = await fetch(`${service.address}/api/canvas/?size=50`, {
    headers: { Authorization: `Bearer ${token}` },
  }).then((answer) => answer.text());
  const short = await fetchClient.GET("/canvas/", { params: { query }, parseAs: "text" });
  expect(String(short.data).length).toBeLessThan(0.7 * written.length);

  const { data } = await fetchClient.GET("/canvas/", { params: { query } });
  expect(data).toEqual(JSON.parse(written));
  const people = data?.data.flatMap(({ permissions = [] }) =>
    permissions.flatMap(({ grantee_user }) => (grantee_user?.id === "user_ana" ? grantee_user : [])),
  );
  // A Set tells objects apart by identity, so one member means that all grants to her share the
  // same person object. Equal copies would count separately, and a list without her would give 0.
  expect(new Set(people).size).toBe(1);
});
