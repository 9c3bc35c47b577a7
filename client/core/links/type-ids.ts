import { TypeID } from "typeid-js";

/** The identifier as canvases carry it; links and routes name automations by it too. */
export function withMemoPrefix(typeId: string): string | null {
  return withPrefix(typeId, "memo");
}

/** The identifier as short canvas links carry it. */
export function withCanvasLinkPrefix(typeId: string): string | null {
  return withPrefix(typeId, "c");
}

/** What kind of record the identifier names, such as "folder". */
export function typeIdPrefix(typeId: string): string | null {
  return parseTypeId(typeId)?.getType() ?? null;
}

function withPrefix(typeId: string, prefix: string): string | null {
  const id = parseTypeId(typeId);
  return id && new TypeID(prefix, id.getSuffix()).toString();
}

function parseTypeId(text: string): TypeID<string> | null {
  try {
    const id = TypeID.fromString(text);
    return id.getType() === "" ? null : id;
  } catch {
    // People write and paste such text: not being an identifier is an ordinary answer.
    return null;
  }
}
