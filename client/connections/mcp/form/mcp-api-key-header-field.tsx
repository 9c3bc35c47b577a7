/*
 * Shows one header of the form's list as a single secret field. On display the template's prefix
 * is cut from the header's value, and on typing it is put back, so the form holds the full value
 * while the field shows the bare key.
 */
import { SetupField } from "@/client/connections/setup/setup-form";
import { SecretInput } from "@/client/kit/forms/secret-input";
import { type KeyValueEntry, withValue } from "./key-value-entries";
import type { HeaderTemplate } from "./listing-templates";
import { McpDocsLink } from "./mcp-docs-link";

interface McpApiKeyHeaderFieldProps {
  readonly template: HeaderTemplate;
  readonly headers: readonly KeyValueEntry[];
  readonly onChange: (headers: KeyValueEntry[]) => void;
  readonly docsUrl?: string | null | undefined;
}

/** Takes the key of a listed server, which stands in a header after a prefix of its own. */
export function McpApiKeyHeaderField({ template, headers, onChange, docsUrl }: McpApiKeyHeaderFieldProps) {
  const { header, prefix, placeholder } = template;
  const entry = headers.find(({ key }) => key === header);
  // With the prefix `Bearer `, typing `abc` stores `Bearer abc`. Clearing the field stores an
  // empty value, not a lone prefix, so `valuesOf` drops the header, or sends the mask if it was
  // already stored.
  const value = entry?.value ?? "";
  return (
    <SetupField id="api-token-field" label="API Key" aside={<McpDocsLink docsUrl={docsUrl} />}>
      <SecretInput
        id="api-token-field"
        placeholder={entry?.isStored ? "(unchanged)" : placeholder}
        value={value.startsWith(prefix) ? value.slice(prefix.length) : value}
        onChange={({ target }) => onChange(withValue(headers, header, target.value && prefix + target.value))}
        analyticsId="api-token-field"
        analyticsCategory="connections"
      />
    </SetupField>
  );
}
