/*
 * Fills Halden with 1,000 canvases that are computed from their number alone, so each run gives
 * the same ones. seedHaldenCanvases counts from 1 to 1,000 inside one transaction, and
 * haldenCanvas derives title, owner, folder, access and age from the digits and remainders of that
 * number. The owners and folders are named only by id here, so they have to match records that
 * other seeds create.
 */
import { HOUR_MS } from "@/shared/durations";
import type { ServiceContext } from "../context";
import type { Grant } from "../records/grants";
import { type CanvasSeed, canvasId, EVERYONE, grantTo, sowCanvas } from "./canvas-seed";
import { HALDEN } from "./halden";

const KINDS = [
  "Route check",
  "Damage report",
  "Toll costs",
  "Customs papers",
  "Loading plan",
  "Driver notes",
  "Fuel use",
  "Delays",
  "Weekly call",
  "Offer",
];
const PLACES = [
  "Oslo",
  "Gothenburg",
  "Riga",
  "Gdańsk",
  "Hamburg",
  "Rotterdam",
  "Antwerp",
  "Lyon",
  "Bilbao",
  "Trieste",
];
/**
 * The number times the gap is taken off this moment, so number 1 is the newest, seven hours
 * earlier, and number 1,000 the oldest, about 292 days back.
 */
const LAST_EDITED = Date.parse("2026-12-30T17:00:00.000Z");
const GAP_MS = 7 * HOUR_MS;
/** Every fifth canvas is Ana's, the next one Ada's. */
const OWNERS = ["user_ana_halden", "user_halden_2", "user_halden_7", "user_halden_12", "user_halden_30"];
const FOLDERS = 40;

/** Beside their owner; Ana and Ada Berg may open all of them. */
const ACCESS: Grant[][] = [
  [EVERYONE],
  [
    grantTo("user_ana_halden", "viewer"),
    grantTo("user_halden_2", "viewer"),
    grantTo("user_halden_4", "viewer"),
    grantTo("user_halden_5", "viewer"),
  ],
  [{ ...EVERYONE, permission_level: "viewer" }],
];

/** The long list: 1,000 canvases of five people, half of them in folders. */
export function seedHaldenCanvases({ store }: ServiceContext): void {
  store.transaction(() => {
    // Ten kinds times ten starts times ten destinations make 1,000, so each combination of the
    // three digits comes up once. Number 1,000 stands in for 000, which the count from 1 leaves
    // out.
    for (let number = 1; number <= KINDS.length * PLACES.length ** 2; number++) {
      sowCanvas(store, haldenCanvas(number), HALDEN);
    }
  });
}

/**
 * The last digit picks the kind, the tens the start and the hundreds the destination. Number 237
 * is "Delays: Gdańsk to Riga", belongs to user_halden_7 (237 % 5 = 2) and, being odd, lies in no
 * folder and takes the first entry of ACCESS (237 % 3 = 0). Even numbers go round the 40 folders
 * with no grants of their own: 78 lands in folder 40, 80 in folder 1. The digits wrap at a fixed
 * 10, so KINDS and PLACES must keep ten entries each.
 */
function haldenCanvas(number: number): CanvasSeed {
  const from = PLACES[Math.floor(number / 10) % 10];
  const to = PLACES[Math.floor(number / 100) % 10];
  const kind = KINDS[number % 10];
  const isInFolder = number % 2 === 0;
  return {
    id: canvasId(`halden${String(number).padStart(4, "0")}`),
    title: from === to ? `${kind}: around ${from}` : `${kind}: ${from} to ${to}`,
    type: kind === "Weekly call" ? "meeting" : "default",
    creator_id: OWNERS[number % OWNERS.length] ?? "user_ana_halden",
    ...(isInFolder && { folder: `folder_halden_${1 + ((number / 2) % FOLDERS)}` }),
    grants: isInFolder ? [] : ACCESS[number % ACCESS.length],
    updated_at: new Date(LAST_EDITED - number * GAP_MS).toISOString(),
    content: `Number ${number} of this year.\n`,
  };
}
