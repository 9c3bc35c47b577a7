/*
 * Checks who may invite whom, and what becomes of an invitation until somebody joins by it or it
 * is revoked. Invitations are sent through the API, while signUp is called directly and gives
 * either the person who joined or a text that says why nobody did. The tests share one service and
 * leave Northwind's settings as they changed them: outside addresses may be invited from the
 * second test on, and members may no longer invite after the last but one.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { memberJoined } from "../identity/member-joined";
import { notifications } from "../records/notifications";
import { organizations } from "../records/organizations";
import { type Person, people } from "../records/people";
import { NORTHWIND } from "../seeds/northwind";
import { signUp } from "../sessions/sign-up";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

/**
 * Gives the invitation, or the status if it was refused, so that a test can compare either in one
 * line. Without a role the body has none, which leaves the choice to the service.
 */
const invite = async (personId: string, email: string, role?: "admin" | "member") => {
  const body = { email, ...(role && { role }) };
  const { data, response } = await service.as(personId).POST("/invitations", { body });
  return data?.data ?? response.status;
};

// Four different reasons: not an address, a member already (whatever the capitals), a domain that
// isn't Northwind's, and a role that Ben may not give. The third holds only until the next test
// lets outside addresses in.
test.each([
  ["user_ben", "no address", undefined, 422],
  ["user_ben", "Ben.Okafor@northwind.example", undefined, 409],
  ["user_ben", "kim@elsewhere.example", undefined, 422],
  ["user_ben", "kim.larsen@northwind.example", "admin", 403],
] as const)("%s can't invite %s as %s", async (personId, email, role, status) => {
  expect(await invite(personId, email, role)).toBe(status);
});

test("whoever is invited joins with the role of the invitation, also when it was sent twice", async () => {
  organizations(service.store).patch(NORTHWIND, { allow_external_domain_membership_invites: true });
  const first = await invite("user_ana", "Kim@Elsewhere.example", "admin");
  expect(first).toMatchObject({ email: "kim@elsewhere.example", role: "admin", state: "pending" });
  // A reminder asks them in as an admin too.
  expect(await invite("user_ben", "kim@elsewhere.example")).toBe(403);
  // Asking for a member gets Ben past the check of the role, but it would turn the admin's
  // invitation into a lesser one.
  expect(await invite("user_ben", "kim@elsewhere.example", "member")).toBe(409);
  // Sending again renews the invitation there is: the id and the role stay, and only the time may
  // differ.
  expect(await invite("user_ana", "kim@elsewhere.example")).toEqual({
    ...(first as object),
    updated_at: expect.any(String),
  });
  const kim = signUp(service, "Kim Larsen", "kim@elsewhere.example");
  expect(kim).toMatchObject({ organization_id: NORTHWIND, role: "admin" });
  expect(people(service.store).list()).toContainEqual(kim);
  expect(await invite("user_ana", "kim@elsewhere.example")).toBe(409);
});

test("admins hear of a new member, and only they", () => {
  const lee = signUp(service, "Lee Moss", "lee@northwind.example") as Person;
  memberJoined(service, lee, {});
  const told = (userId: string) =>
    notifications(service.store)
      .list(userId)
      .some(({ message }) => message === "Lee Moss joined Northwind");
  // The new member doesn't hear of their own arrival, and neither does anybody at Halden.
  expect(["user_ana", "user_ben", "user_ana_halden", lee.id].map(told)).toEqual([true, false, false, false]);
});

test("whoever has an account elsewhere follows an invitation too, once", async () => {
  organizations(service.store).patch(NORTHWIND, { allow_external_domain_membership_invites: true });
  // An address with an account at Halden. Uninvited it is told to sign in, with an invitation it
  // gets a second account at Northwind, and once that is used up it is told to sign in again.
  const address = people(service.store).get("user_halden_1")?.email ?? "";
  expect(signUp(service, "Aaron Aalto", address)).toContain("Sign in instead");
  await invite("user_ana", address);
  expect(signUp(service, "Aaron Aalto", address)).toMatchObject({ organization_id: NORTHWIND });
  expect(signUp(service, "Aaron Aalto", address)).toContain("Sign in instead");
});

test("an invitation is found by its address, and nobody joins by one that was revoked", async () => {
  const ana = service.as("user_ana");
  const list = async (query: string) => {
    const { data } = await ana.GET("/invitations", { params: { query: { query } } });
    return data?.data.map(({ email, state }) => [email, state]);
  };
  const revoke = async (personId: string, invitation_id: string) => {
    const params = { path: { invitation_id } };
    return (await service.as(personId).DELETE("/invitations/{invitation_id}", { params })).response.status;
  };
  const sent = (await invite("user_ana", "rosa@elsewhere.example", "admin")) as { id: string };
  // To another organisation the invitation doesn't exist, while Ben may know of it but not revoke
  // it, since it is for an admin.
  expect(await revoke("user_ana_halden", sent.id)).toBe(404);
  expect(await revoke("user_ben", sent.id)).toBe(403);
  expect(await revoke("user_ana", sent.id)).toBe(200);
  // Part of an address is enough, in any capitals, and a revoked invitation stays on the list.
  expect(await list("Rosa@else")).toEqual([["rosa@elsewhere.example", "revoked"]]);
  expect(signUp(service, "Rosa Vidal", "rosa@elsewhere.example")).not.toMatchObject({
    organization_id: NORTHWIND,
  });
  // Peter has joined by this one already, so there is nothing left to revoke.
  expect(await revoke("user_ana", "invitation_peter")).toBe(409);
});

test("an organization may leave inviting to its admins", async () => {
  organizations(service.store).patch(NORTHWIND, { allow_members_to_invite: false });
  expect(await invite("user_ben", "lee.moss@northwind.example")).toBe(403);
  expect(await invite("user_ana", "lee.moss@northwind.example")).toMatchObject({ role: "member" });
});

test("whoever was shut out isn't sent on to a sign-in that doesn't know them", () => {
  people(service.store).patch("user_mila", { status: "disabled" });
  // The same call as below with only the status changed, so the two texts differ for that reason
  // alone.
  expect(signUp(service, "Mila Novak", "mila.novak@northwind.example")).toContain("has been disabled");
  people(service.store).patch("user_mila", { status: "active" });
  expect(signUp(service, "Mila Novak", "mila.novak@northwind.example")).toContain("Sign in instead");
});
