/*
 * Renders a connector's Markdown description and below it a row of badges for being disabled,
 * recommended, shared with the organization or read-only. The badges don't exclude one another, so
 * several can show at once. Both parts sit in a fragment and so become direct children of the
 * caller's layout, which spaces them.
 */
import type { Connection } from "@/api/types";
import { Badge } from "@/client/kit/basics/badge";
import { Icon } from "@/client/kit/icons/icon";
import { Markdown } from "@/client/kit/markdown/markdown";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import {
  getDisabledText,
  isConnectionSharedWithOrg,
  isReadOnlyConnection,
} from "@/client/things/connection/connection";
import { RecommendedConnectorMark } from "./recommended-connector-mark";

const READ_ONLY =
  "Korvel only reads from this connection. Write operations are blocked, even when the granted permissions would allow them.";

/** What a connector does, and what the organization has decided about it. */
export function ConnectorDescription({ connector }: { readonly connector: Connection }) {
  const { description, enabled, is_recommended } = connector;
  const isSharedWithOrg = isConnectionSharedWithOrg(connector);
  const isReadOnly = isReadOnlyConnection(connector);
  // Decided beforehand so that no empty row takes up a gap in the caller's column. It must name
  // the same conditions as the badges below: one added there but not here would stay hidden
  // whenever it is the only one.
  const hasBadges = !enabled || is_recommended || isSharedWithOrg || isReadOnly;
  return (
    <>
      {description && (
        <div className="min-w-0 text-pretty text-sm wrap-anywhere [&_a]:text-link [&_a]:underline">
          <Markdown>{description}</Markdown>
        </div>
      )}
      {hasBadges && (
        <div className="flex flex-wrap gap-1.5">
          {!enabled && (
            <Tooltip content={getDisabledText(connector)}>
              <Badge variant="outline" size="sm">
                <Icon name="IconLock" />
                Disabled
              </Badge>
            </Tooltip>
          )}
          {is_recommended && <RecommendedConnectorMark />}
          {isSharedWithOrg && (
            <Badge variant="outline" size="sm">
              Shared with org
            </Badge>
          )}
          {isReadOnly && (
            <Tooltip content={READ_ONLY}>
              <Badge variant="success" size="sm">
                Read-only
              </Badge>
            </Tooltip>
          )}
        </div>
      )}
    </>
  );
}
