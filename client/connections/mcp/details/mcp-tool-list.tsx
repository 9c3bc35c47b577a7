/*
 * Lists a server's tools with their number and tells when they last changed. Each tool becomes a
 * row of its own, keyed by name, so names must be unique within a server.
 */
import { DateTime } from "luxon";
import type { McpServerDetails } from "@/api/types";
import { DetailsSection } from "./details-section";
import { McpToolRow } from "./mcp-tool-row";

/** The tools that a server offers. */
export function McpToolList({ details }: { readonly details: McpServerDetails }) {
  const { tools, tools_generated_at: changedAt } = details;
  // Zero both for an empty list and for a missing one. The count hides the number in the title;
  // the text below then looks at tools itself, as an empty list means no tools and a missing one
  // means that none is cached yet.
  const count = tools?.length ?? 0;
  return (
    <DetailsSection
      title={<>Tools{count > 0 && <span className="font-normal text-muted-foreground"> ({count})</span>}</>}
    >
      {tools && count > 0 ? (
        <ul className="-mx-2 flex flex-col">
          {tools.map((tool) => (
            <li key={tool.name} className="min-w-0">
              <McpToolRow tool={tool} />
            </li>
          ))}
        </ul>
      ) : (
        <p className="text-secondary-foreground">
          {tools
            ? "This server exposes no tools."
            : "No tool list cached yet. Use this MCP with Korvel to populate the tool list."}
        </p>
      )}
      {changedAt && (
        <p className="text-secondary-foreground text-xs">
          Tools last changed {DateTime.fromISO(changedAt).toRelative()}.
        </p>
      )}
    </DetailsSection>
  );
}
