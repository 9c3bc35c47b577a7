import type { PublicationSnapshot } from "@/api/types";

export const SNAPSHOT_FIELDS = [
  "grant",
  "title",
  "icon",
  "instructions",
  "model",
  "policy",
  "audience",
] as const;

/** What is compared of two submissions. */
export type SnapshotField = (typeof SNAPSHOT_FIELDS)[number];

/** In the order in which they are shown. All of them where nothing was live before. */
export function changedFields(
  previous: PublicationSnapshot | undefined,
  proposed: PublicationSnapshot,
): SnapshotField[] {
  return SNAPSHOT_FIELDS.filter(
    (field) => !previous || comparable[field](previous) !== comparable[field](proposed),
  );
}

const comparable: Readonly<Record<SnapshotField, (snapshot: PublicationSnapshot) => unknown>> = {
  grant: ({ grants_user_access }) => grants_user_access,
  title: ({ title }) => title,
  icon: ({ icon, icon_file_id }) => `${icon ?? ""}:${icon_file_id ?? ""}`,
  instructions: ({ content }) => content,
  model: ({ default_model }) => default_model ?? null,
  policy: ({ policy }) => JSON.stringify(policy),
  audience: ({ audience }) => JSON.stringify(audience),
};
