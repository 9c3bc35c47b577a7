import type { ResourceOption } from "@/api/types";
import { lookup } from "../store/record-index";
import { collection, type Store, type StoredRecord } from "../store/store";

/** Something that people can choose in an outside system: a Linear project, a label, a mail folder. */
interface OutsideThing extends StoredRecord {
  readonly organization_id: string;
  /** Its system and its kind there, such as "linear/projects". */
  readonly list: string;
  /** The keys of what it belongs to, such as teams. Without any it belongs to everything there. */
  readonly parents: readonly string[];
  readonly option: ResourceOption;
}

export const outsideThings = collection<OutsideThing>("outside-things");

const ofList = lookup(outsideThings, ({ organization_id, list }) => `${organization_id} ${list}`);
const ofSystem = lookup(
  outsideThings,
  ({ organization_id, list }) => `${organization_id} ${list.split("/", 1)}`,
);

export function thingsIn(store: Store, organizationId: string, list: string): readonly OutsideThing[] {
  return ofList(store, `${organizationId} ${list}`);
}

/** An organisation has connected a system when it can choose something there. */
export function isConnected(store: Store, organizationId: string, system: string): boolean {
  return ofSystem(store, `${organizationId} ${system}`).length > 0;
}
