/*
 * Checks the logic behind comparing a submission with an earlier one, without rendering anything:
 * which snapshot fields changed, how two audiences differ, and which older version is compared
 * under which label.
 */
import { expect, test } from "vitest";
import type { AgentTemplatePublication, PublicationSnapshot, PublicationStatus } from "@/api/types";
import { changedFields } from "@/client/marketplace/reviews/comparison/changed-fields";
import { previousLabel, previousVersion } from "@/client/marketplace/reviews/panel/previous-version";
import { diffAudience } from "@/client/things/publication/diff/audience/diff-audience";

/**
 * The common base: each case of the first table spreads its changes over it. It has no `icon` and
 * no `default_model`, so the first case shows that null counts the same as missing.
 */
const snapshot: PublicationSnapshot = {
  title: "Digest",
  content: "Write three lines.",
  policy: { default_access: "read_only", system_overrides: [] },
  audience: [{ grantee_type: "admins" }],
  grants_user_access: false,
};

test.each<[string, Partial<PublicationSnapshot>, string[]]>([
  ["nothing, where what is missing was empty before", { icon: null, default_model: null }, []],
  ["an uploaded icon", { icon_file_id: "file_1" }, ["icon"]],
  ["whom it is for", { audience: [{ grantee_type: "organization" }] }, ["audience"]],
  [
    "what it may do, and for whom",
    { policy: { default_access: "full_access" }, grants_user_access: true },
    ["grant", "policy"],
  ],
])("a submission changes %s", (_, changes, fields) => {
  expect(changedFields(snapshot, { ...snapshot, ...changes })).toEqual(fields);
});

test("an audience marks who left and who is new, whatever the order", () => {
  const group = { grantee_type: "group", grantee_group_id: "finance" } as const;
  const [ana, ben] = ["ana", "ben"].map((id) => ({ grantee_type: "user", grantee_user_id: id }) as const);
  if (!ana || !ben) throw new Error("Somebody is missing");
  // `group` moves from second to first place and still gets no marker, while each side keeps the
  // order in which it was given.
  expect(diffAudience([ana, group], [group, ben])).toEqual({
    previous: [
      { entry: ana, marker: "removed" },
      { entry: group, marker: undefined },
    ],
    proposed: [
      { entry: group, marker: undefined },
      { entry: ben, marker: "added" },
    ],
  });
});

// Statuses stand in order of version, from 1, and the last belongs to the submission itself. In
// the second case 1 is approved and 2 unpublished, and the newer one wins. In the third, version 3
// is approved itself, so 2 is labelled as approved before, not as live.
test.each<[string, PublicationStatus[], number | null, string]>([
  ["the version that is live", ["approved", "rejected", "pending"], 1, "Currently live"],
  ["the newest of those that were live", ["approved", "unpublished", "pending"], 2, "Previously approved"],
  [
    "what a decided version took the place of",
    ["approved", "approved", "approved"],
    2,
    "Previously approved",
  ],
  ["nothing, if none was ever live", ["withdrawn", "superseded", "pending"], null, "Previously approved"],
])("a submission is compared with %s", (_, statuses, version, label) => {
  const history = statuses.map(
    (status, index) => ({ status, version: index + 1 }) as AgentTemplatePublication,
  );
  const newest = history.at(-1) as AgentTemplatePublication;
  const previous = previousVersion(newest, history);
  expect([previous?.version ?? null, previousLabel(newest, previous)]).toEqual([version, label]);
});
