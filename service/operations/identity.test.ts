/*
 * Drives the membership rules of an organisation against one running test service: what those who
 * are kept out get to read, joining by domain or by writing from outside, the directory switch and
 * the deletion of a whole organisation. Requests go out in a person's name through the typed
 * client or as plain form posts, while join policies are partly set in the store directly. The
 * tests share that store, so their order counts: one removes a domain that the next puts back, and
 * the last deletes Northwind, after which nothing that needs it can run.
 */
import { readdirSync } from "node:fs";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { files } from "../files/files";
import { joinFromOutside } from "../identity/join-from-outside";
import { organizationDomains } from "../records/identity";
import { invitations } from "../records/invitations";
import { organizations } from "../records/organizations";
import { people } from "../records/people";
import { HALDEN } from "../seeds/halden";
import { NORTHWIND } from "../seeds/northwind";
import { activate, browserSessions, findBrowserSession, signInBrowser } from "../sessions/sessions";
import { signUp } from "../sessions/sign-up";
import { startTestService, type TestService } from "../testing";

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
});
afterAll(() => service.stop());

// A string or null is the address as it is kept, a number the status of the refusal. The last row
// is short enough as typed, but each "é" becomes the six characters "%C3%A9" in the address, so
// 500 of them make 3000 and pass the limit of 2000.
test.each([
  [" wiki.northwind.example/join ", "https://wiki.northwind.example/join"],
  ["http://wiki.northwind.example", "http://wiki.northwind.example/"],
  ["", null],
  ["javascript:alert(1)", 422],
  ["mailto:it@northwind.example", 422],
  ["//", 422],
  [`wiki.northwind.example/${"é".repeat(500)}`, 422],
])("the access link %j is kept as %j", async (url, kept) => {
  const { data, response } = await service
    .as("user_ana")
    .PATCH("/organization/join_instructions", { body: { url } });
  // An emptied link answers with data whose url is null, so it is the presence of data that tells
  // success from refusal, not the url.
  expect(data ? data.data.url : response.status).toBe(kept);
});

test("whom the join policy keeps out reads what the admins say, and nobody joins by a lost domain", async () => {
  const ana = service.as("user_ana");
  await ana.PATCH("/organization/join_instructions", {
    body: { message: "Ask <Ingrid> for access", url: "https://wiki.northwind.example/join" },
  });
  // Pia's address is on Northwind's own domain, so with this policy on she would simply join and
  // never see the message.
  await ana.PATCH("/organization", { body: { domain_automatic_membership: false } });
  const page = await fetch(`${service.address}/auth/login?screen_hint=sign-up`, {
    method: "POST",
    headers: { origin: service.address },
    body: new URLSearchParams({ name: "Pia Holm", email: "pia.holm@northwind.example" }),
  });
  const text = await page.text();
  expect(text).toContain("A message from the administrators");
  // The admins' text ends up in a page, so its angle brackets have to arrive escaped.
  expect(text).toContain("Ask &lt;Ingrid&gt; for access");
  expect(text).toContain('href="https://wiki.northwind.example/join"');

  // The same address gets in once the policy is back on, which shows that the policy alone kept it
  // out above. Ida takes Pia's place further down because Pia has an account by then.
  await ana.PATCH("/organization", { body: { domain_automatic_membership: true } });
  expect(signUp(service, "Pia Holm", "pia.holm@northwind.example")).toMatchObject({
    organization_id: NORTHWIND,
  });
  const path = { domain_id: "domain_northwind.example" };
  await ana.DELETE("/organization/domains/{domain_id}", { params: { path } });
  expect(signUp(service, "Ida Holm", "ida.holm@northwind.example")).not.toMatchObject({
    organization_id: NORTHWIND,
  });
});

test.each([
  ["email", "mia@northwind-labs.example", {}, false],
  ["email", "mia@northwind.example", { linear_automatic_membership: true }, false],
  ["email", "mia@northwind.example", { email_automatic_membership: true }, true],
  ["slack_channel", "max@guest.example", { slack_domain_automatic_membership: true }, false],
  ["slack_channel", "max@guest.example", { slack_workspace_automatic_membership: true }, true],
  ["github_repo", "ole@northwind.example", { slack_workspace_automatic_membership: true }, false],
] as const)("who writes by %s as %s with %j joins: %s", (way, address, policies, isMember) => {
  // The test before removed this domain. Every row puts it under the same id, so the rows don't
  // pile up copies.
  organizationDomains(service.store).put({
    ...{ id: "domain_joining", organization_id: NORTHWIND, domain: "northwind.example", state: "verified" },
  });
  // The record is kept as it was before the patch and put back whole at the end, or the policies
  // of one row would still hold in the next.
  const before = organizations(service.store).get(NORTHWIND);
  organizations(service.store).patch(NORTHWIND, policies);
  expect(joinFromOutside(service, NORTHWIND, address, way)?.email).toBe(isMember ? address : undefined);
  if (before) organizations(service.store).put(before);
});

test("whoever was invited and comes in by another way needs the invitation no longer", () => {
  const before = organizations(service.store).get(NORTHWIND);
  organizations(service.store).patch(NORTHWIND, { slack_workspace_automatic_membership: true });
  // Elif has an invitation waiting but comes in through Slack. It must count as accepted all the
  // same, or it would stay open for somebody who is a member already.
  const joined = joinFromOutside(service, NORTHWIND, "elif.aydin@northwind.example", "slack_channel");
  expect(joined?.role).toBe("member");
  const invitation = invitations(service.store).get("invitation_elif");
  expect(invitation).toMatchObject({ state: "accepted", role: "member" });
  if (before) organizations(service.store).put(before);
});

test("an admin switches the directory off by the set-up link, and its groups can be changed then", async () => {
  const setUp = (personId: string) =>
    service.as(personId).POST("/organization/identity_setup", { body: { purpose: "directory" } });
  expect((await setUp("user_ben")).response.status).toBe(403);
  const address = (await setUp("user_ana")).data?.data.url ?? "";
  expect(await (await fetch(address)).text()).toContain("Disconnect directory");

  // The origin is a parameter so that the same form can be sent as if from another site.
  const send = (url: string, origin: string) =>
    fetch(url, { method: "POST", headers: { origin }, body: new URLSearchParams({ state: "off" }) });
  expect((await send(address, "https://elsewhere.example")).status).toBe(403);
  // The address names the person it was made for. Putting another name in must not turn it into a
  // link of theirs.
  expect((await send(address.replace("user_ana", "user_ingrid"), service.address)).status).toBe(403);
  const params = { path: { group_id: "group_everyone_berlin" } };
  const isMutable = async () =>
    (await service.as("user_ana").GET("/groups/{group_id}", { params })).data?.data.members_mutable;
  // Still false after the two refused posts, so neither of them switched anything off.
  expect(await isMutable()).toBe(false);
  expect(await (await send(address, service.address)).text()).toContain("Connect directory");
  expect(await isMutable()).toBe(true);
});

test("a deleted organisation leaves nothing behind, and others keep all of theirs", async () => {
  const ofPeople = (organizationId: string) =>
    people(service.store)
      .list()
      .filter((person) => person.organization_id === organizationId);
  // Taken before the deletion, since afterwards there is nobody left to read the ids from.
  const northwind = new Set(ofPeople(NORTHWIND).map(({ id }) => id));
  const halden = ofPeople(HALDEN);
  const ben = service.as("user_ben");
  // Ben's address on a canvas of Halden, and below his chat about it, leave traces of Northwind in
  // records that belong to the other organisation.
  const guest = { grantee_type: "pending_invitation", email: "ben.okafor@northwind.example" } as const;
  const { data: canvas } = await service
    .as("user_halden_1")
    .POST("/canvas/", { body: { title: "Joint plan", permissions: [guest] } });
  await ben.POST("/chats", { body: { canvas_id: canvas?.data.id ?? "", is_shared: false } });
  // Each sign-in gets the cookie of the one before, so a single browser ends up with three
  // accounts, two of Northwind and one of Halden.
  const browser = ["user_ben", "user_mila", "user_ana_halden"].reduce<string | undefined>(
    (cookie, id) => signInBrowser(service, id, cookie, true),
    undefined,
  );
  const [firstAccount] = browserSessions(service, browser);
  // Makes an account current that is about to vanish, so that the browser has to fall back on the
  // one that remains.
  if (firstAccount) activate(service.store, firstAccount);
  expect((await ben.DELETE("/organization")).response.status).toBe(403);
  expect((await service.as("user_ana").DELETE("/organization")).response.status).toBe(200);

  expect((await ben.GET("/users/me")).response.status).toBe(401);
  expect(organizations(service.store).get(NORTHWIND)).toBeUndefined();
  const stored = files(service.store).list();
  // Compares the folder with the records both ways: no file without its record, and no record
  // without its file.
  expect(readdirSync(join(service.dataFolder, "files")).toSorted()).toEqual(
    stored.map(({ id }) => id).toSorted(),
  );
  const findLeft = () => {
    const left: string[] = [];
    // Used as a walk through the store: the callback returns false for each record, so nothing is
    // erased.
    service.store.erase((record) => {
      const text = JSON.stringify(record);
      // Ids are sought with their quotes, or "user_ana" would also be found in "user_ana_halden",
      // who stays.
      if (text.includes(NORTHWIND) || [...northwind].some((id) => text.includes(`"${id}"`))) left.push(text);
      return false;
    });
    return left;
  };
  // Its chats go one after the other.
  await vi.waitFor(() => expect(findLeft()).toEqual([]), 10_000);
  expect(ofPeople(HALDEN)).toEqual(halden);
  expect((await service.as("user_halden_1").GET("/canvas/")).response.status).toBe(200);
  expect(findBrowserSession(service, browser)?.user_id).toBe("user_ana_halden");
});
