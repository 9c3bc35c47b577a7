/*
 * Sends requests to one running test service and checks how the contract bounds them: what is
 * wrong, too large, too deep or badly timed is refused, and a faulty answer is held back. All
 * tests share that service and its data. Two of them replace a handler in this same process, so
 * they restore it before they check anything, or a failed check would leave it replaced for the
 * tests that follow.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { handlers } from "../operations";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

test("a wrong request is refused with what is wrong about it, before its handler runs", async () => {
  const ana = service.as("user_ana");
  const wrongQuery = await ana.GET("/users", { params: { query: { type: "robot", size: "many" } as never } });
  // Both faults are named at once, as parameters are checked to the end. "many" stays a text
  // because it can't be turned into an integer.
  expect(wrongQuery.error).toMatchObject({
    status_code: 422,
    detail: [
      { msg: "type must be one of user, bot", loc: ["query", "type"], input: "robot" },
      { msg: "size must be integer", loc: ["query", "size"], input: "many" },
    ],
  });
  const wrongBody = await ana.POST("/users/by_ids", { body: { user_ids: "user_ana" } as never });
  expect(wrongBody.error).toMatchObject({ detail: [{ loc: ["body", "user_ids"] }] });
  expect(wrongBody.error?.request_id).toBe(wrongBody.response.headers.get("x-request-id"));
  // An empty body lacks two required fields, and each gives an entry of its own.
  const noBody = await service.client().POST("/auth/exchange_token", { body: {} as never });
  expect(noBody.error?.detail).toHaveLength(2);
});

// The sizes are chosen to meet different limits. 400,000 sevens take only some 800 kB, so their
// number stops them (413), while 10,000 stay below 20,000 parts and fail the schema (422). An id
// may have 1000 characters where the contract sets no limit. The 50,000 letters pass since a limit
// in the contract itself outweighs the general 10,000.
test.each([
  ["a first name of a million letters", "/users/me", { first_name: "a".repeat(1_000_000) }, 422],
  ["many wrong entries", "/users/me", { instructions: Array(10_000).fill(7) }, 422],
  ["countless entries", "/users/me", { instructions: Array(400_000).fill(7) }, 413],
  ["fields that nobody knows", "/users/me", Object.fromEntries(Array(2000).fill(1).entries()), 422],
  ["a long text", "/users/me", { instructions: "a".repeat(50_000) }, 200],
  ["what comes with every mention of a person", "/users/me", { description: "a".repeat(3000) }, 422],
  ["an id that nothing has", "/users/me", { avatar_file_id: "a".repeat(3000) }, 422],
  ["more than any request needs", "/users/me", { instructions: "a".repeat(2_000_000) }, 413],
])("%s is answered shortly", async (_, path, body, status) => {
  const headers = { cookie: service.signIn("user_ana") };
  const answer = await fetch(`${service.address}/api${path}`, {
    method: "PATCH",
    headers,
    body: JSON.stringify(body),
  });
  expect(answer.status).toBe(status);
  // Values longer than 200 characters aren't sent back, and a long body gets only its first fault.
  // The accepted text is left out, as its answer may well be long.
  if (!answer.ok) expect((await answer.text()).length).toBeLessThan(500);
});

// The last one has only some 600 levels, which can be parsed but exceed the 500 allowed. Depth is
// checked before the schema, so the answer is the same for all three.
test.each([
  ["ten thousand lists in each other", "[".repeat(10_000) + "]".repeat(10_000)],
  ["as many objects", `${'{"name":'.repeat(10_000)}1${"}".repeat(10_000)}`],
  ["a request within a field", `{"name":"Mine","query":{"view":${"[".repeat(600)}${"]".repeat(600)}}}`],
])("%s are refused like any other wrong request", async (_, body) => {
  const headers = { cookie: service.signIn("user_ana") };
  const address = `${service.address}/api/users/me/saved-canvas-list-views`;
  const answer = await fetch(address, { method: "POST", headers, body });
  expect(answer.status).toBe(422);
  expect((await answer.json()).detail).toEqual([{ msg: "body is nested too deeply", loc: ["body"] }]);
});

// The leap second has the right form but parses to NaN, which is below no limit. The last time has
// a year of four digits, yet its offset carries it into the year 10000 in UTC.
test.each([
  ["2027-01-02T10:00:00.000Z", 200],
  ["2027-01-02T10:00:00+05:30", 200],
  ["2016-12-31T23:59:60Z", 422],
  ["2027-02-30T10:00:00Z", 422],
  ["2027-01-02 10:00:00Z", 422],
  ["2027-01-02T24:00:00Z", 422],
  ["0000-01-01T00:00:00Z", 422],
  ["9999-12-31T23:59:59-23:59", 422],
])("of times only those are stored that pages can read: %s", async (created_at_from, status) => {
  const body = { name: "Since then", query: { created_at_from } };
  const { response } = await service.as("user_ana").POST("/users/me/saved-canvas-list-views", { body });
  expect(response.status).toBe(status);
});

test("an operation that nobody built says its name", async () => {
  // Replaces the reading of the property, not the function, so the service finds no handler at all
  // when the request comes.
  const spy = vi.spyOn(handlers as { getUser: unknown }, "getUser", "get").mockReturnValue(undefined);
  const { error } = await service
    .as("user_ana")
    .GET("/users/{user_id}", { params: { path: { user_id: "x" } } });
  spy.mockRestore();
  expect(error).toMatchObject({ status_code: 501, detail: "getUser isn't built yet" });
});

test("an answer that strays from the contract never reaches a client", async () => {
  const log = vi.spyOn(console, "error").mockImplementation(() => {});
  const spy = vi.spyOn(handlers, "getUser").mockReturnValue({ data: { id: 7 } } as never);
  const { error } = await service
    .as("user_ana")
    .GET("/users/{user_id}", { params: { path: { user_id: "x" } } });
  spy.mockRestore();
  expect(error?.status_code).toBe(500);
  expect(error?.detail).toBe("Sorry, something went wrong. Please try again.");
  // The log names the field at fault, while the client gets only the general message.
  expect(String(log.mock.calls[0])).toContain("answer.data.id");
  log.mockRestore();
});
