/** A kind of record and 26 letters or digits, such as "memo_01h455vb4pex5vsknk084sn02q". */
const TYPE_ID = /^([a-z]+(?:_[a-z]+)*)_([0-9a-z]{26})$/;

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
  return TYPE_ID.exec(typeId)?.[1] ?? null;
}

function withPrefix(typeId: string, prefix: string): string | null {
  const suffix = TYPE_ID.exec(typeId)?.[2];
  return suffix ? `${prefix}_${suffix}` : null;
}
