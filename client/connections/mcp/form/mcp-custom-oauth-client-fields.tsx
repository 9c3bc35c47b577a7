/*
 * Draws the switch for a custom OAuth client and, while it is on, the redirect address to copy and
 * the inputs for the client's data. Nothing is kept here: values come from `client`, and each edit
 * goes up through `onChange` as a partial change. The text inputs share one helper for their
 * props, while the secret has an input of its own.
 */
import type { ReactNode } from "react";
import { SetupField } from "@/client/connections/setup/setup-form";
import { CopyButton } from "@/client/kit/basics/copy-button";
import { Input, type InputProps } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import { SecretInput } from "@/client/kit/forms/secret-input";
import { Switch } from "@/client/kit/forms/switch";
import { env } from "@/shared/env/page-env";
import type { OauthClientForm } from "./mcp-server-form";

interface McpCustomOAuthClientFieldsProps {
  readonly client: OauthClientForm;
  /**
   * Gets just the field that was edited, so the caller must merge it into the current client;
   * replacing the client with it would lose the other values.
   */
  readonly onChange: (changes: Partial<OauthClientForm>) => void;
  /**
   * Changes the placeholder alone. The stored secret isn't in `client`, whose secret starts out
   * empty, and leaving it empty keeps the stored one.
   */
  readonly hasExistingSecret: boolean;
}

/** For servers whose sign-in knows only clients that somebody registered there. */
export function McpCustomOAuthClientFields({
  client,
  onChange,
  hasExistingSecret,
}: McpCustomOAuthClientFieldsProps) {
  // Gives the props that the plain text fields have in common: `client-id` becomes the element id
  // `oauth-client-id` and the analytics id `custom-mcp-oauth-client-id`. The union of names admits
  // text fields alone, so passing `isOn` here is a type error, and the secret stays with its own
  // input.
  const field = (id: string, name: "clientId" | "authorizationEndpoint" | "tokenEndpoint" | "scopes") => ({
    id: `oauth-${id}`,
    analyticsId: `custom-mcp-oauth-${id}`,
    value: client[name],
    onValueChange: (value: string) => onChange({ [name]: value }),
  });
  // Switching off reports `isOn` and nothing else, so what was typed survives in the caller's
  // state and is back when the switch is turned on again. When the form is sent while off, a
  // client that the server had is ended by nulls in its fields.
  return (
    <div className="flex flex-col gap-4 border-border border-t pt-4">
      <div className="flex items-center justify-between gap-3">
        <Label htmlFor="custom-oauth-toggle">Use custom OAuth2 client</Label>
        <Switch
          id="custom-oauth-toggle"
          checked={client.isOn}
          onCheckedChange={(isOn) => onChange({ isOn })}
          analyticsId="custom-mcp-oauth-toggle"
          analyticsCategory="connections"
        />
      </div>
      {client.isOn && (
        <>
          <RedirectAddress />
          <TextField
            {...field("client-id", "clientId")}
            label="Client ID"
            placeholder="Enter OAuth2 client ID"
          />
          <SetupField id="oauth-client-secret" label="Client Secret">
            <SecretInput
              id="oauth-client-secret"
              placeholder={hasExistingSecret ? "(unchanged)" : "Enter OAuth2 client secret"}
              value={client.clientSecret}
              onChange={(event) => onChange({ clientSecret: event.target.value })}
              analyticsId="custom-mcp-oauth-client-secret"
            />
          </SetupField>
          <TextField
            {...field("authorization-endpoint", "authorizationEndpoint")}
            label="Authorization Endpoint"
            placeholder="https://auth.example.com/authorize"
            inputMode="url"
          />
          <TextField
            {...field("token-endpoint", "tokenEndpoint")}
            label="Token Endpoint"
            placeholder="https://auth.example.com/token"
            inputMode="url"
          />
          <TextField {...field("scopes", "scopes")} label="Scopes" placeholder="openid profile email" />
        </>
      )}
    </div>
  );
}

/**
 * The picked props keep the types of `Input` and are handed through to it as they are.
 */
interface TextFieldProps extends Pick<InputProps, "placeholder" | "inputMode" | "analyticsId"> {
  readonly id: string;
  readonly label: string;
  readonly value: string;
  readonly onValueChange: (value: string) => void;
}

/**
 * `onValueChange` is taken out of the rest so that it isn't spread onto the input, while `value`
 * stays in it and keeps the input controlled. The props after the spread win over whatever a
 * caller passes under the same names.
 */
function TextField({ id, label, onValueChange, ...props }: TextFieldProps): ReactNode {
  return (
    <SetupField id={id} label={label}>
      <Input
        {...props}
        id={id}
        autoComplete="off"
        spellCheck={false}
        className="font-mono placeholder:font-sans"
        onChange={(event) => onValueChange(event.target.value)}
      />
    </SetupField>
  );
}

/** Where the server's sign-in sends people back to. */
function RedirectAddress() {
  // Shown and copied from the same value, so the copy is complete even where the visible address
  // is cut off by `truncate`.
  const address = env.KORVEL_MCP_REDIRECT_BASE_URL;
  return (
    <div className="flex flex-col gap-1 text-secondary-foreground text-xs">
      Configure this redirect URI in your OAuth2 provider:
      <div className="flex min-w-0 items-center gap-1.5">
        <code className="min-w-0 select-text truncate font-mono text-foreground">{address}</code>
        <CopyButton
          text={address}
          variant="ghost"
          size="iconXs"
          aria-label="Copy redirect URI"
          analyticsId="custom-mcp-oauth-copy-redirect-uri"
          analyticsCategory="connections"
        />
      </div>
    </div>
  );
}
