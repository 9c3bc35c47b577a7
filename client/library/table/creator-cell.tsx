/*
 * Shows a creator's face inside a hover card for that user, or plain "Unknown" when the canvas
 * carries no creator.
 */
import type { Canvas } from "@/api/types";
import { UserHoverCardForUser } from "@/client/kit/people/user-hover-card";
import { RowFace } from "./row-face";

/** Who made a canvas. */
export function CreatorCell({ creator }: Pick<Canvas, "creator">) {
  if (!creator) return <span className="text-muted-foreground">Unknown</span>;
  return (
    <UserHoverCardForUser user={creator}>
      <span className="inline-flex align-middle">
        <RowFace person={creator} />
      </span>
    </UserHoverCardForUser>
  );
}
