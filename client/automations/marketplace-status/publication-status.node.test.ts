/*
 * Checks derivePublicationStatus against a table of submission histories, each with an edited flag
 * and the state expected. The approved publication is looked up from the same list, as the
 * function takes it as a separate argument.
 */
import { expect, test } from "vitest";
import type { AgentTemplatePublication, PublicationStatus } from "@/api/types";
import { derivePublicationStatus } from "./publication-status";

/**
 * The cast lets a row give just version and status, the two fields the function reads from a
 * publication.
 */
const versions = (...statuses: readonly (readonly [number, PublicationStatus])[]) =>
  statuses.map(([version, status]) => ({ version, status }) as AgentTemplatePublication);

test.each([
  ["nothing was submitted", versions(), true, undefined],
  ["an update awaits its review", versions([2, "pending"], [1, "approved"]), false, "in_review"],
  ["it was edited since", versions([2, "pending"], [1, "approved"]), true, "unpublished_changes"],
  ["an update was rejected", versions([2, "rejected"], [1, "approved"]), false, "rejected"],
  ["an update was taken back", versions([2, "withdrawn"], [1, "approved"]), false, "published"],
  ["all was taken back", versions([1, "withdrawn"]), true, undefined],
  ["the listing has ended", versions([1, "unpublished"]), false, undefined],
  ["the first of equal versions counts", versions([2, "approved"], [2, "rejected"]), false, "published"],
  ["a rejected one was submitted anew", versions([1, "rejected"], [2, "approved"]), false, "published"],
])("where an automation stands when %s", (_, publications, isEdited, state) => {
  // Takes the first approved entry in list order, not the highest version, and null when there is
  // none.
  const latestApproved = publications.find(({ status }) => status === "approved") ?? null;
  expect(derivePublicationStatus(publications, latestApproved, isEdited)).toBe(state);
});
