/*
 * Sows folders for two organisations in one transaction: a short list by hand for Northwind, and a
 * generated tree for Halden Freight. Both lists leave out the organisation, which seedFolders adds
 * before it calls sowFolder. In the tree a parent has to be added before its children, since they
 * need the id that add returns.
 */
import type { ServiceContext } from "../context";
import type { Grant } from "../records/grants";
import { EVERYONE } from "./canvas-seed";
import { type FolderSeed, sowFolder } from "./folder-seed";
import { HALDEN } from "./halden";
import { NORTHWIND } from "./northwind";

/**
 * Takes over the grant for everyone and lowers it to reading; the level must come after the spread
 * to replace the one in EVERYONE.
 */
const EVERYONE_READS: Grant = { ...EVERYONE, permission_level: "viewer" };

/**
 * The parents folder_research and folder_product are not in this list. Pricing is closed and names
 * no others, so sowFolder gives it its creator's grant alone and no access from its parent.
 */
const FOLDERS: Omit<FolderSeed, "organization_id">[] = [
  {
    id: "folder_surveys",
    name: "Surveys",
    parent: "folder_research",
    creator: "user_leila",
    updated_at: "2026-12-17T13:20:00.000Z",
  },
  {
    id: "folder_visits",
    name: "Visits",
    parent: "folder_research",
    creator: "user_ana",
    updated_at: "2026-12-21T09:05:00.000Z",
  },
  {
    id: "folder_releases",
    name: "Releases",
    icon: "🚢",
    parent: "folder_product",
    creator: "user_freya",
    updated_at: "2026-12-29T16:45:00.000Z",
  },
  {
    id: "folder_pricing",
    name: "Pricing",
    parent: "folder_product",
    isClosed: true,
    creator: "user_ana",
    updated_at: "2026-12-22T16:10:00.000Z",
  },
  {
    id: "folder_handbook",
    name: "Handbook",
    icon: "📖",
    creator: "user_sofia",
    others: [EVERYONE_READS],
    updated_at: "2026-12-03T11:30:00.000Z",
  },
];

const REGIONS = [
  "Scandinavia",
  "Baltics",
  "Benelux",
  "Iberia",
  "Alps",
  "Balkans",
  "Adriatic",
  "British Isles",
];
/**
 * Each region gets these four and each of them the three topics below: 8 regions, 8 * 4 = 32 means
 * and 32 * 3 = 96 topics.
 */
const MEANS = ["Road", "Rail", "Sea", "Air"];
const TOPICS = ["Routes", "Customers", "Incidents"];
/** With the two folders of contracts there are as many as this company has. */
const YEARS = 92;

/** Northwind's further folders, and Halden Freight's 230, which are more than a list answers at once. */
export function seedFolders({ store }: ServiceContext): void {
  store.transaction(() => {
    for (const folder of FOLDERS) sowFolder(store, { ...folder, organization_id: NORTHWIND });
    for (const folder of haldenFolders()) sowFolder(store, { ...folder, organization_id: HALDEN });
  });
}

/** Their ids run from "folder_halden_1" to "folder_halden_230". */
function haldenFolders(): Omit<FolderSeed, "organization_id">[] {
  const list: Omit<FolderSeed, "organization_id">[] = [];
  const add = (name: string, parent: string | null, more: Partial<FolderSeed> = {}) => {
    // The number comes from the length of the list, so the order of the calls fixes the ids:
    // regions take 1 to 8, means 9 to 40, topics 41 to 136.
    const number = list.length + 1;
    const id = `folder_halden_${number}`;
    // A folder inside another gets no grant of its own here, because sowFolder lets it inherit
    // from its parent. One at the top has no parent to inherit from and is opened to everyone.
    const others = parent ? [] : [EVERYONE];
    // Every fifth folder belongs to user_ana_halden, the others to the user with the folder's own
    // number, unless more names a creator.
    const creator = number % 5 === 0 ? "user_ana_halden" : `user_halden_${number}`;
    list.push({ id, name, parent, creator, others, ...more });
    return id;
  };
  const regions = REGIONS.map((name) => add(name, null));
  const means = regions.flatMap((region) => MEANS.map((name) => add(name, region)));
  const topics = means.flatMap((parent) => TOPICS.map((name) => add(name, parent)));
  // The first 92 of the 96 topics get a year, numbers 137 to 228. Contracts and Templates then
  // bring the total to 230, so a change to the lists above calls for a new YEARS.
  for (const topic of topics.slice(0, YEARS)) add("2026", topic);
  // What lies in the closed folder is open to everybody.
  const contracts = add("Contracts", null, { creator: "user_halden_1", others: [] });
  // As number 230 it would fall to user_ana_halden, but more is spread last and names
  // user_halden_1, who also made Contracts.
  add("Templates", contracts, { creator: "user_halden_1", others: [EVERYONE] });
  return list;
}
