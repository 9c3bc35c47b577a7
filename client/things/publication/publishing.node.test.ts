/*
 * Checks the plain functions behind publishing, without drawing anything: how an audience is put
 * together and summarized, which notice the effect on access calls for, and what is said after a
 * submission. The grantees below are shared, and some checks compare them by identity, so the
 * tables have to use these very constants rather than equal copies.
 */
import { expect, test } from "vitest";
import type { AccessImpactEntry, AgentTemplatePublication, ShareGrantee } from "@/api/types";
import { impactTexts, narrowerEntries } from "@/client/things/publication/access/access-impact";
import {
  addAudienceEntry,
  submittedAudience,
  summarizeAudience,
  toAudienceDraft,
} from "@/client/things/publication/audience/audience";
import { submissionText } from "@/client/things/publication/dialogs/publish/submission-text";

const ana: ShareGrantee = { grantee_type: "user", grantee_user_id: "ana" };
const ben: ShareGrantee = { grantee_type: "user", grantee_user_id: "ben" };
const finance: ShareGrantee = { grantee_type: "group", grantee_group_id: "finance" };
const organization: ShareGrantee = { grantee_type: "organization" };

test("whoever is picked joins an audience once, and only while there is room", () => {
  // Six picks leave three entries: the second "user:ana" is a duplicate, "nobody" has no known
  // form and "user:" has no id.
  const draft = ["user:ana", "group:finance", "user:ana", "__admins__", "nobody", "user:"].reduce(
    addAudienceEntry,
    toAudienceDraft([]),
  );
  expect(draft.entries).toEqual([ana, finance, { grantee_type: "admins" }]);

  // Exactly 100 people fit without an error; the next pick is the first to be refused.
  const people = Array.from({ length: 100 }, (_, index) => `user:${index}`);
  const full = people.reduce(addAudienceEntry, toAudienceDraft([]));
  expect(full.error).toBeNull();
  // A full audience refuses a newcomer and somebody already in it alike. The entries stay as they
  // were and only the error is set.
  for (const picked of ["user:new", "user:1"]) {
    const refused = addAudienceEntry(full, picked);
    expect(refused).toEqual({ ...full, error: "Audience can contain at most 100 entries." });
  }
  // The whole organization is a flag of the draft and not an entry, so it can still be added to a
  // full audience.
  const everybody = addAudienceEntry(full, "__organization__");
  expect(everybody).toEqual({ ...full, isWholeOrganization: true });
  // When submitted, the flag becomes a first entry, giving 101 in all, and reading that list back
  // restores the same draft.
  const submitted = submittedAudience(everybody);
  expect(submitted).toEqual([organization, ...full.entries]);
  expect(toAudienceDraft(submitted)).toEqual(everybody);
});

test.each([
  [[organization, ana, ben, finance], "Organization, 2 people, 1 group"],
  [[{ grantee_type: "admins" }, ana] as ShareGrantee[], "Admins, 1 person"],
  [[], "Creator only"],
])("an audience in short: %#", (audience, text) => {
  expect(summarizeAudience(audience)).toBe(text);
});

/**
 * Everybody has three members here; only the number with narrower access differs between cases.
 */
const entry = (audience: ShareGrantee, narrower_member_count: number): AccessImpactEntry => ({
  audience,
  member_count: 3,
  narrower_member_count,
});

// Each row gives who in the audience has narrower access, how many narrower members the owner has,
// whether access is granted, and the expected title. The last row expects no title, as nothing is
// granted and nobody is narrower.
test.each<[string, ShareGrantee[], number, boolean, string | undefined]>([
  ["a grant for some", [finance], 0, true, "Approving gives broader access"],
  ["a grant for the owner alone", [ben], 1, true, "Approving gives broader access"],
  ["a grant that nobody needs", [], 0, true, "This grant has no effect right now"],
  ["no grant, a narrower owner", [], 1, false, "The listing owner has narrower access"],
  ["no grant, a narrower audience", [finance], 1, false, "Some of the audience has narrower access"],
  ["no grant, nobody narrower", [], 0, false, undefined],
])("what a listing means for people's access: %s", (_, narrower, owner, isGranted, title) => {
  // The audience is always finance and ben. includes compares by identity, which works because the
  // rows hold the same constants.
  const entries = [finance, ben].map((audience) => entry(audience, narrower.includes(audience) ? 1 : 0));
  // ben is also the owner, so he can arrive twice, as in the second row, where both his audience
  // entry and the owner entry have 1.
  const shown = narrowerEntries({ entries, owner: entry(ben, owner) });
  expect(impactTexts(shown, isGranted)?.title).toBe(title);
  // The owner is named once, though they are in the audience too.
  expect(shown.filter(({ audience }) => audience === ben)).toHaveLength(owner);
});

const version = (fields: Partial<AgentTemplatePublication>) =>
  ({ version: 3, status: "pending", ...fields }) as AgentTemplatePublication;

// The columns are the status, the listing's canvas, the versions live before and the text. An
// approved version reads as an update if one was live before, as a first publication if none was,
// and as merely submitted if it has no listing.
test.each([
  ["approved", "listing", [version({})], "Marketplace listing updated"],
  ["approved", "listing", [], "Published to Marketplace"],
  ["approved", null, [], "Submitted to Marketplace for review"],
  [
    "pending",
    "listing",
    [version({})],
    "Update submitted for review. Version 3 stays live until it's approved.",
  ],
] as const)("a submission that is %s with %s", (status, template_canvas_id, live, text) => {
  // An empty list gives null for the latest approved version, as for an automation never
  // published.
  const earlier = { history: live, latestApproved: live[0] ?? null };
  expect(submissionText(version({ status, template_canvas_id }), earlier)).toBe(text);
});
