/*
 * Lets the user choose between a server at a URL and one started from a command. A kind that isn't
 * allowed stays visible but disabled, with a lock and a tooltip that gives the reason. The choice
 * itself is held by the caller.
 */
import { SegmentedControl, SegmentedControlItem } from "@/client/kit/forms/segmented-control";
import { LockedOptionLabel } from "./locked-option-label";
import type { McpServerKind } from "./mcp-server-form";

/**
 * The order here is the order on screen. The type doesn't demand that the list be complete, so a
 * kind added to `McpServerKind` has to be added here by hand.
 */
const KINDS: readonly { readonly kind: McpServerKind; readonly label: string }[] = [
  { kind: "remote", label: "At a URL" },
  { kind: "stdio", label: "From a command" },
];

interface McpServerKindFieldProps {
  readonly kind: McpServerKind;
  readonly allowedKinds: readonly McpServerKind[];
  readonly onChange: (kind: McpServerKind) => void;
}

/** How a new server is reached. */
export function McpServerKindField({ kind: chosen, allowedKinds, onChange }: McpServerKindFieldProps) {
  return (
    <SegmentedControl
      aria-label="Kind of server"
      value={chosen}
      onValueChange={(kind: McpServerKind) => onChange(kind)}
    >
      {KINDS.map(({ kind, label }) => {
        // One flag disables the item and puts the lock into its label, so the two can't disagree.
        const isLocked = !allowedKinds.includes(kind);
        return (
          <SegmentedControlItem
            key={kind}
            id={`custom-mcp-kind-${kind}`}
            value={kind}
            disabled={isLocked}
            label={<LockedOptionLabel label={label} disabled={isLocked} />}
            analyticsId={`custom-mcp-kind-${kind}`}
            analyticsCategory="connections"
          />
        );
      })}
    </SegmentedControl>
  );
}
