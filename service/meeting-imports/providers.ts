/*
 * Holds the services from which meetings can be imported, with the ways open for each, and checks
 * a chosen way against them. The list is both what is shown and what is accepted: `readUpload`
 * asks `importSurface`, and `readNotes` then takes the permitted file extensions from the surface
 * found.
 */
import type { MeetingImportProvider, MeetingImportSurface } from "@/api/types";
import { notFound, ServiceError } from "../contract/service-error";

/**
 * Has no description, so each provider adds its own when it spreads this.
 */
const BY_KEY = {
  id: "api_key",
  kind: "api_key",
  display_name: "API key",
} as const;

/**
 * Several providers share this object, so a change here applies to all of them.
 */
const BY_TABLE: MeetingImportSurface = {
  id: "csv_export",
  kind: "file_upload",
  display_name: "CSV export",
  description: "Upload a table with one meeting in each row: its title, date, notes and transcript.",
  accepted_extensions: [".csv"],
  accepted_content_types: ["text/csv"],
};

/** In the order in which they are shown. */
export const meetingImportProviders: readonly MeetingImportProvider[] = [
  {
    id: "granola",
    display_name: "Granola",
    coming_soon: false,
    surfaces: [{ ...BY_KEY, description: "Copies the notes that this key can read." }, BY_TABLE],
  },
  {
    id: "fathom",
    display_name: "Fathom",
    coming_soon: false,
    surfaces: [{ ...BY_KEY, description: "Copies the summaries of all calls that you have recorded." }],
  },
  {
    id: "fireflies",
    display_name: "Fireflies",
    coming_soon: false,
    surfaces: [{ ...BY_KEY, description: "Copies the notes of your meetings." }, BY_TABLE],
  },
  {
    id: "notion",
    display_name: "Notion",
    coming_soon: false,
    surfaces: [
      {
        id: "markdown_export",
        kind: "file_upload",
        display_name: "Markdown export",
        description:
          "Export your meeting notes as “Markdown & CSV” and upload the package, or one page of it.",
        accepted_extensions: [".zip", ".md"],
        accepted_content_types: ["application/zip", "text/markdown"],
      },
    ],
  },
  { id: "parleywell", display_name: "Parleywell", coming_soon: true, surfaces: [] },
];

/**
 * The kind must match as well as the id, so an upload can't name a surface meant for a key.
 * `fathom` with `csv_export` gives 422, as does any surface of `parleywell`, whose list is empty;
 * an unknown provider is reported as not found.
 */
export function importSurface(providerId: string, surfaceId: string, kind: string): MeetingImportSurface {
  const provider = meetingImportProviders.find(({ id }) => id === providerId);
  if (!provider) throw notFound("Import provider", "not_found");
  const surface = provider.surfaces.find((one) => one.id === surfaceId && one.kind === kind);
  if (!surface) throw new ServiceError(422, `${provider.display_name} can't be imported this way`);
  return surface;
}
