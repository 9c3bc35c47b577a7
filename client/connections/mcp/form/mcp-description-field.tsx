import { SetupField } from "@/client/connections/setup/setup-form";
import { Textarea } from "@/client/kit/forms/textarea";

interface McpDescriptionFieldProps {
  readonly description: string;
  readonly onChange: (description: string) => void;
}

export function McpDescriptionField({ description, onChange }: McpDescriptionFieldProps) {
  return (
    <SetupField id="mcp-description" label="Description">
      <Textarea
        id="mcp-description"
        rows={1}
        className="text-base"
        placeholder="Describe the MCP server capabilities"
        value={description}
        onChange={(event) => onChange(event.target.value)}
        analyticsId="mcp-description"
        analyticsCategory="connections"
      />
    </SetupField>
  );
}
