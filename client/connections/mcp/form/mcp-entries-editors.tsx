/*
 * Sets up the shared entries editor for request headers and for environment variables, each with
 * its own labels and analytics prefix. The entries and their changes pass straight through, so the
 * state stays with the caller.
 */
import { EntriesEditor, type EntriesEditorProps } from "./entries-editor";
import { McpDocsLink } from "./mcp-docs-link";

/**
 * What callers provide; the wording is fixed in the wrappers.
 */
type EditorProps = Pick<EntriesEditorProps, "entries" | "onChange">;

interface McpCustomHeadersEditorProps extends EditorProps {
  readonly docsUrl?: string | null | undefined;
}

/** The headers that a server wants with each request. */
export function McpCustomHeadersEditor({ docsUrl, ...props }: McpCustomHeadersEditorProps) {
  // `docsUrl` is separated from the rest because it goes to the link beside the title, not to the
  // editor.
  return (
    <EntriesEditor
      {...props}
      title="Custom request headers"
      aside={<McpDocsLink docsUrl={docsUrl} />}
      addLabel="Add header"
      keyLabel="Header name"
      valueLabel="Header value"
      removeLabel="Remove header"
      analyticsPrefix="custom-mcp-header"
    />
  );
}

/** The settings of a server that reads them from its environment. */
export function McpEnvironmentVariablesEditor(props: EditorProps) {
  return (
    <EntriesEditor
      {...props}
      title="Environment variables"
      addLabel="Add variable"
      keyLabel="Variable name"
      valueLabel="Value"
      removeLabel="Remove variable"
      analyticsPrefix="custom-mcp-env"
    />
  );
}
