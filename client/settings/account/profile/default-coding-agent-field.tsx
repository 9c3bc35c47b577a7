/*
 * Offers the person's usable coding agents in a select, headed by an entry that stands for no
 * choice. The agents are queried here and narrowed to those that are connected and able to code,
 * while the chosen id belongs to the parent. With no agent to offer, the select is disabled and
 * its first entry tells why.
 */
import { useApiQuery } from "@/client/core/api/queries";
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from "@/client/kit/forms/select";
import { codingAgentOption, isCodingAgentConnection } from "./coding-agents";

interface DefaultCodingAgentFieldProps {
  readonly id: string;
  /** A `listing_id`. */
  readonly value: string | null | undefined;
  /**
   * Gets null when the person goes back to "No preference".
   */
  readonly onChange: (listingId: string | null) => void;
}

/** Chooses among the coding agents that the person has connected. */
export function DefaultCodingAgentField({ id, value, onChange }: DefaultCodingAgentFieldProps) {
  const { data, isError } = useApiQuery("get", "/users/me/coding_agents");
  const agents = data?.data.filter(isCodingAgentConnection).map(codingAgentOption) ?? [];
  // Data is asked about before the error, so a list that has loaded still counts when a later read
  // fails.
  const withoutAgents = data ? "None connected" : isError ? "Couldn't be loaded" : "Loading...";
  const noChoice = { value: null, label: agents.length > 0 ? "No preference" : withoutAgents };
  return (
    <Select
      items={[noChoice, ...agents]}
      // One that is connected no more stands for none.
      value={agents.find((agent) => agent.value === value)?.value ?? null}
      onValueChange={onChange}
      disabled={agents.length === 0}
    >
      <SelectTrigger id={id} analyticsId="default-coding-agent-select" analyticsCategory="settings">
        <SelectValue />
      </SelectTrigger>
      <SelectContent align="end">
        {[noChoice, ...agents].map((option) => (
          <SelectItem
            key={option.value}
            value={option.value}
            analyticsId={`default-coding-agent-select-item-${option.value ?? "none"}`}
            analyticsCategory="settings"
          >
            {option.label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}
