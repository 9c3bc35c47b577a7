/*
 * Turns the hints of a tool into small badges, each independent of the others, so a tool may show
 * several or none.
 */
import type { McpToolAnnotations } from "@/api/types";
import { Badge } from "@/client/kit/basics/badge";

/** What a server promises of a tool. A hint that it doesn't give promises nothing. */
export function McpToolAnnotationBadges({
  annotations,
}: {
  /**
   * Missing annotations, a missing hint and a hint that is false all look the same: no badge.
   */
  readonly annotations?: McpToolAnnotations | null | undefined;
}) {
  // A fragment, so the badges wrap in the row of whoever places them.
  return (
    <>
      {annotations?.read_only_hint && (
        <Badge variant="success" size="sm">
          Read-only
        </Badge>
      )}
      {annotations?.destructive_hint && (
        <Badge variant="outline" size="sm" className="text-destructive">
          Destructive
        </Badge>
      )}
      {annotations?.idempotent_hint && (
        <Badge variant="outline" size="sm">
          Idempotent
        </Badge>
      )}
      {annotations?.open_world_hint && (
        <Badge variant="outline" size="sm">
          Open world
        </Badge>
      )}
    </>
  );
}
