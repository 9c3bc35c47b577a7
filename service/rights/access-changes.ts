import { type CanvasRecord, canvases } from "../records/canvases";
import { folders } from "../records/folders";
import { groups } from "../records/groups";
import { people } from "../records/people";
import { sessions } from "../sessions/sessions";
import type { Store } from "../store/store";

/** Calls for another look at who may do what, whenever somebody may have lost or gained a right to a canvas. */
export function onAccessChange(store: Store, review: () => void): () => void {
  const endings = [
    canvases(store).onChange((change) => {
      if (change.kind === "remove" || accessText(change.record) !== accessText(change.previous)) review();
    }),
    folders(store).onChange(review),
    groups(store).onChange(review),
    people(store).onChange(review),
    sessions(store).onChange(({ kind }) => {
      if (kind === "remove") review();
    }),
  ];
  return () => {
    for (const end of endings) end();
  };
}

function accessText(canvas: CanvasRecord | undefined): string {
  return JSON.stringify([canvas?.grants, canvas?.folder_id]);
}
