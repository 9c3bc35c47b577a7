import type { DragEvent } from "react";
import { parseJson } from "@/shared/plain-values";

/** What can be known of a drag before it is dropped: only the types of its data. */
type DragWithData = Pick<DragEvent, "dataTransfer">;

/** One kind of thing that people drag about in the window. */
export interface DragKind<Payload> {
  readonly write: (event: DragWithData, payload: Payload) => void;
  readonly isIn: (event: DragWithData) => boolean;
  /** Null unless the drag was dropped and holds what we wrote. */
  readonly read: (event: DragWithData) => Payload | null;
}

/**
 * @param type A data type of its own, in lower case: targets recognise it while the drag still moves.
 * @param isPayload Any page may start a drag of this type.
 */
export function dragKind<Payload>(
  type: string,
  isPayload: (value: unknown) => value is Payload,
): DragKind<Payload> {
  return {
    write: ({ dataTransfer }, payload) => dataTransfer.setData(type, JSON.stringify(payload)),
    isIn: ({ dataTransfer }) => dataTransfer.types.includes(type),
    read({ dataTransfer }) {
      // Another page's drag holds nothing of ours.
      const value = parseJson(dataTransfer.getData(type));
      return isPayload(value) ? value : null;
    },
  };
}
