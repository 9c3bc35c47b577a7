import { typeid } from "typeid-js";

/** A new identifier such as "memo_01h455vb4pex5vsknk084sn02q": its prefix tells the kind of record. */
export function createId(prefix: string): string {
  return typeid(prefix).toString();
}
