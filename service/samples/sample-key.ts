import { newSecret } from "../sessions/secrets";
import { collection, type Store, type StoredRecord } from "../store/store";

interface SampleKey extends StoredRecord {
  readonly key: string;
}

const keys = collection<SampleKey>("sample-keys");

/** The header that the sample server wants. The trial desk tells its value. */
export const SAMPLE_HEADER = "X-Warehouse-Key";

export function sampleKey(store: Store): string {
  return (keys(store).get("warehouse") ?? keys(store).put({ id: "warehouse", key: newSecret() })).key;
}
