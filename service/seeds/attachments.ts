/*
 * Puts attachments beside the launch plan: files with contents written out here, an app, two
 * references to things elsewhere, and a table of teams with many versions. Contents go through
 * `sowFile`, whose file id then goes into the attachment, while things have no file and carry
 * their data themselves. Everything happens in one transaction. Authors, times and ids are fixed,
 * so the canvas looks the same after every seeding.
 */
import type { CanvasAttachmentData } from "@/api/types";
import type { ServiceContext } from "../context";
import { newFile, storeFile } from "../files/files";
import { addRevision } from "../records/attachment-revisions";
import { canvasAttachments, type RevisionSource } from "../records/canvas-attachments";
import { LAUNCH_PLAN } from "./library";
import { NORTHWIND } from "./northwind";

/** Of the list of teams. More than one page of its history holds. */
const TEAM_VERSIONS = 25;
export const TEAMS_FILE = "attachment_betateams";

const REGIONS = ["Nordics", "Iberia", "Central Europe", "Americas"];

const NOTE = `# Note to the late teams

You asked for a later start. **28 March** is yours, with the importer that reads your old files.

1. Send us one file that the old importer refused
2. Tell us who may invite others

> Nothing is lost if you wait: your place in the beta stays.
`;

const INVITATION = `## You are in

The beta opens on **14 March**. Bring one plan that your team works on this week, and write it together in Korvel.
`;

const ERRORS = JSON.stringify(
  { importer: "2.4.0", refused: [{ file: "plans-2019.kvx", line: 214, reason: "unknown block" }] },
  null,
  2,
);

/**
 * The three rows start at 156, 220 and 284, each with its dot 22 below that. The dot of the middle
 * row is amber, the others are green.
 */
const STATUS_PAGE = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 640 400" width="1280" height="800">
<rect width="640" height="400" fill="#f6f5f2"/>
<rect x="60" y="60" width="520" height="64" rx="8" fill="#2c8a57"/>
${[0, 1, 2].map((row) => `<rect x="60" y="${156 + row * 64}" width="520" height="44" rx="6" fill="#ffffff"/><circle cx="552" cy="${178 + row * 64}" r="7" fill="${row === 1 ? "#e09a2d" : "#2c8a57"}"/>`).join("\n")}
</svg>`;

const PDF = `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 420 595]>>endobj
trailer<</Root 1 0 R>>
%%EOF
`;

interface FileSeed {
  readonly id: string;
  readonly name: string;
  readonly type: string;
  readonly bytes: string;
  readonly author: string;
  readonly at: string;
  /**
   * Made by the assistant: the stored file then has that as its source, and null otherwise.
   */
  readonly isMade?: boolean;
}

const FILES: readonly FileSeed[] = [
  {
    id: "attachment_latenote",
    name: "Note to the late teams.md",
    type: "text/markdown",
    bytes: NOTE,
    author: "user_ana",
    at: "2026-12-30T15:12:00.000Z",
    isMade: true,
  },
  {
    id: "attachment_invitation",
    name: "Invitation mail.md",
    type: "text/markdown",
    bytes: INVITATION,
    author: "user_ana",
    at: "2026-12-22T09:30:00.000Z",
    isMade: true,
  },
  {
    id: "attachment_interviews",
    name: "Interviews, February.pdf",
    type: "application/pdf",
    bytes: PDF,
    author: "user_leila",
    at: "2026-12-18T11:00:00.000Z",
  },
  {
    id: "attachment_statuspage",
    name: "status-page.svg",
    type: "image/svg+xml",
    bytes: STATUS_PAGE,
    author: "user_ben",
    at: "2026-12-16T14:25:00.000Z",
  },
  {
    id: "attachment_errors",
    name: "importer-errors.json",
    type: "application/json",
    bytes: ERRORS,
    author: "user_freya",
    at: "2026-12-15T08:45:00.000Z",
  },
];

/**
 * The references have an empty name, as their titles lie within `thing`. The app is named by the
 * id that the seeded app has.
 */
const THINGS: readonly { id: string; name: string; at: string; thing: CanvasAttachmentData }[] = [
  {
    id: "attachment_countdown",
    name: "Launch countdown",
    at: "2026-12-21T16:00:00.000Z",
    thing: { type: "app", app: { id: "app_launchcountdown", name: "Launch countdown" } },
  },
  {
    id: "attachment_importerfix",
    name: "",
    at: "2026-12-17T10:10:00.000Z",
    thing: {
      type: "external_reference",
      external_reference: {
        display_icon: { icon: "IconPullRequest" },
        origin_label: "Read plans of the old importer #482",
        origin_url: "https://code.northwind.example/importer/pull/482",
        display_subtitle: "northwind/importer · opened by Freya Jensen",
      },
    },
  },
  {
    id: "attachment_handbook",
    name: "",
    at: "2026-12-14T13:00:00.000Z",
    thing: {
      type: "context_resource",
      context_resource: {
        title: "Support handbook",
        url: "https://support.northwind.example/handbook",
        source: "Northwind support",
      },
    },
  },
];

/** Beside one canvas stands one of each kind, and a file with a long history. */
export function seedAttachments(service: ServiceContext): void {
  const { store } = service;
  const sowFile = ({ name, type, bytes, author, at, isMade = false }: Omit<FileSeed, "id">): string => {
    const place = {
      organization_id: NORTHWIND,
      owner_id: author,
      filename: name,
      content_type: type,
      size: 0,
    };
    // The file gets the time of its attachment instead of the time of seeding, so that both tell
    // the same story.
    const file = { ...newFile(service, place), source: isMade ? "assistant" : null, created_at: at };
    return storeFile(service, file, bytes).id;
  };
  const sow = (id: string, name: string, author_id: string, at: string) => ({
    ...{ id, canvas_id: LAUNCH_PLAN, name, author_id, version: 1, created_at: at, updated_at: at },
  });

  store.transaction(() => {
    for (const seed of FILES) {
      const attachment = sow(seed.id, seed.name, seed.author, seed.at);
      canvasAttachments(store).put({ ...attachment, file_id: sowFile(seed) });
    }
    for (const { id, name, at, thing } of THINGS) {
      canvasAttachments(store).put({ ...sow(id, name, "user_ana", at), file_id: null, thing });
    }
    sowTeams();
  });

  function sowTeams(): void {
    // Author, time and source follow from the number alone. Version 12 is by Ben, as 12 divides by
    // 4, comes from a user, as it divides by 3, and dates from 16 December, 09:20 UTC. Version 25
    // falls on the 29th; more than 27 versions would run into January.
    const versionOf = (version: number) => {
      const author = version % 4 === 0 ? "user_ben" : "user_ana";
      const at = new Date(Date.UTC(2026, 11, 4 + version, 9, 20)).toISOString();
      const name = "beta-teams.csv";
      const file = { name, type: "text/csv", bytes: teams(version), author, at, isMade: true };
      const source: RevisionSource = version === 1 ? "migration" : version % 3 === 0 ? "user" : "assistant";
      return { file_id: sowFile(file), name, author_id: author, source, created_at: at };
    };
    // `created_at` is taken out because `sow` sets it, together with `updated_at`. The rest
    // replaces what `sow` gave and adds the file and the source.
    const { created_at, ...first } = versionOf(1);
    let attachment = canvasAttachments(store).put({
      ...sow(TEAMS_FILE, first.name, first.author_id, created_at),
      ...first,
    });
    // Each revision builds on the attachment that the one before returned, so they must be added
    // one by one, in rising order.
    for (let version = 2; version <= TEAM_VERSIONS; version += 1) {
      attachment = addRevision(store, attachment, versionOf(version));
    }
  }
}

/** Each version knows one more team. */
function teams(version: number): string {
  // Version 1 has 4 teams and version 25 has 28. Regions repeat after four rows and opening days
  // (14, 21 and 28 March) after three, so Team 5, at index 4, is in the Nordics and opens on the
  // 21st. Earlier rows stay the same from version to version, so two neighbours differ by one
  // added line.
  const rows = Array.from(
    { length: version + 3 },
    (_, index) => `Team ${index + 1},${REGIONS[index % REGIONS.length]},2027-03-${14 + (index % 3) * 7}`,
  );
  // The empty last entry ends the file with a line break.
  return ["team,region,opens", ...rows, ""].join("\n");
}
