/*
 * Makes a server's URL from the store that somebody types. The text stays here as typed, while the
 * caller receives the finished address.
 */
import { useState } from "react";
import { SetupField } from "@/client/connections/setup/setup-form";
import { Input } from "@/client/kit/forms/input";
import { storeName, type UrlTemplate } from "./listing-templates";

interface McpStoreUrlFieldProps {
  readonly template: UrlTemplate;
  /**
   * Gets an empty string while no store can be read from the text.
   */
  readonly onUrlChange: (url: string) => void;
}

/** Makes the address of a server that every store has for itself. */
export function McpStoreUrlField({ template, onUrlChange }: McpStoreUrlFieldProps) {
  // Kept apart from the URL because the text can't be won back from it: a pasted shop address is
  // reduced to the store's name.
  const [typed, setTyped] = useState("");
  const change = (text: string) => {
    setTyped(text);
    const store = storeName(text, template);
    onUrlChange(store && template.prefix + store + template.suffix);
  };
  return (
    <SetupField id="url-template-field" label="Store URL">
      <Input
        id="url-template-field"
        autoComplete="off"
        spellCheck={false}
        placeholder={template.placeholder}
        value={typed}
        onChange={(event) => change(event.target.value)}
        analyticsId="url-template-field"
        analyticsCategory="connections"
      />
    </SetupField>
  );
}
