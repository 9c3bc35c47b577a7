import { isAbort } from "@/client/core/api/api-error";
import { oncePerFrame } from "@/client/core/ui/once-per-frame";
import { isRecord } from "@/shared/plain-values";
import type { AnnotationSelection, Point } from "../annotations/geometry";
import { isPoint, isRect } from "./frame-answers";
import type { FrameChannel } from "./frame-channel";

export interface HoverHighlight {
  /** The pointer is here now; nothing once it has left. */
  readonly follow: (point: Point | undefined) => void;
  /** What lies under the pointer has moved. */
  readonly drop: () => void;
}

/** Asks the page what lies under the pointer, once a frame. Only the newest answer counts. */
export function createHoverHighlight(
  channel: FrameChannel,
  show: (selection: AnnotationSelection | undefined) => void,
): HoverHighlight {
  let newest = 0;

  const look = async (point: Point) => {
    newest += 1;
    const own = newest;
    let found: AnnotationSelection | undefined;
    try {
      found = readHover(await channel.ask("describe-hover-point", { point }));
    } catch (error) {
      if (isAbort(error)) return;
    }
    if (own === newest) show(found);
  };
  const lookSoon = oncePerFrame((point: Point) => void look(point));

  const drop = () => {
    newest += 1;
    lookSoon.cancel();
    show(undefined);
  };
  return { drop, follow: (point) => (point ? lookSoon(point) : drop()) };
}

function readHover(answer: unknown): AnnotationSelection | undefined {
  if (!isRecord(answer)) return undefined;
  if (isRect(answer.rect)) return { kind: "region", rect: answer.rect };
  return isPoint(answer.point) ? { kind: "point", point: answer.point } : undefined;
}
