/*
 * Asks for an address in a small form and hands it over once it is complete. On submit the text is
 * completed, then checked for being an address at all, and then offered to the caller, who may
 * still refuse its kind. A refusal appears below the field until the text changes. After a success
 * the panel does nothing more, so closing it is up to the caller.
 */
import { type FormEvent, useEffect, useId, useRef, useState } from "react";
import { EditorButton } from "@/client/editor/menus/editor-button";
import { Surface } from "@/client/editor/menus/surface";
import { Icon } from "@/client/kit/icons/icon";
import { completeAddress, isAddress } from "./link-address";

export interface LinkEditPanelProps {
  /** Counts when the panel is shown; what is being typed stays as it is. */
  readonly initialUrl?: string | undefined;
  /** Answers false for an address that no link may have, such as a script. */
  readonly onSetLink: (address: string) => boolean;
}

/** Asks for the address of a link. */
export function LinkEditPanel({ initialUrl = "", onSetLink }: LinkEditPanelProps) {
  const [url, setUrl] = useState(initialUrl);
  const [refusal, setRefusal] = useState<string>();
  // Ties the message to the input for screen readers. The input refers to it while there is a
  // refusal, as the paragraph doesn't exist otherwise.
  const refusalId = useId();
  const isValid = url.trim() !== "";

  const field = useRef<HTMLInputElement>(null);
  useEffect(() => {
    field.current?.focus({ preventScroll: true });
    // An address that is already there is selected, so typing replaces it.
    field.current?.select();
  }, []);

  const submit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load a page.
    event.preventDefault();
    // The form may stand inside another one, which this doesn't concern.
    event.stopPropagation();
    if (!isValid) return;
    const address = completeAddress(url);
    if (!isAddress(address)) setRefusal("This isn't an address");
    else if (!onSetLink(address)) setRefusal("Links can't have this kind of address");
  };

  return (
    <Surface className="p-2">
      <form className="flex items-center gap-2" onSubmit={submit}>
        <label className="flex h-7 min-w-48 flex-1 cursor-text items-center gap-2 rounded-md bg-muted px-2 text-icon-stroke focus-within:outline-2 focus-within:outline-primary has-aria-invalid:outline-destructive">
          <Icon name="IconChainLink4" size={12} />
          <input
            ref={field}
            type="text"
            inputMode="url"
            aria-label="Address"
            placeholder="Enter URL"
            autoComplete="off"
            spellCheck={false}
            className="w-full min-w-0 bg-transparent text-foreground text-sm outline-none placeholder:text-placeholder"
            value={url}
            aria-invalid={refusal !== undefined || undefined}
            aria-describedby={refusal && refusalId}
            onChange={(event) => {
              setUrl(event.target.value);
              // The message was about the text before this change.
              setRefusal(undefined);
            }}
          />
        </label>
        <EditorButton
          type="submit"
          buttonSize="small"
          disabled={!isValid}
          analyticsId="set-link"
          analyticsCategory="canvas-editor"
        >
          Set Link
        </EditorButton>
      </form>
      {refusal && (
        <p id={refusalId} role="alert" className="px-2 pt-1.5 text-destructive text-xs">
          {refusal}
        </p>
      )}
    </Surface>
  );
}
