/*
 * Edits the description as a controlled text area and reports the text just as typed. Trimming it,
 * and turning a blank one into null, happens when the request body is built.
 */
import { SetupField } from "@/client/connections/setup/setup-form";
import { Textarea } from "@/client/kit/forms/textarea";

/** What the service takes. */
const LONGEST = 4000;

interface McpDescriptionFieldProps {
  readonly description: string;
  readonly onChange: (description: string) => void;
}

export function McpDescriptionField({ description, onChange }: McpDescriptionFieldProps) {
  // The length limit holds back typing and pasting; it doesn't shorten a longer description that
  // is passed in.
  return (
    <SetupField id="mcp-description" label="Description">
      <Textarea
        id="mcp-description"
        rows={1}
        maxLength={LONGEST}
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
