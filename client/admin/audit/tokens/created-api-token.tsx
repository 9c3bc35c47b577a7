/*
 * Shows a new token and the address it is meant for, each in a read-only field with a copy button,
 * followed by how to send a request. The token comes in as a prop and isn't stored here, so it
 * lasts as long as the caller keeps it. Both fields are a `CopyableField`; the token's also gets a
 * ref, through which its text is selected when the view appears.
 */
import { type ComponentProps, useEffect, useRef } from "react";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import {
  DialogClose,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { auditEventsAddress } from "./audit-events-address";
import { CopyButton } from "./copy-button";
import { InlineCode } from "./inline-code";

/** The new token, where it is to be sent and how. */
export function CreatedApiToken({ token }: { readonly token: string }) {
  // Reaches through `CopyableField` to the input itself. The effect below has no dependencies and
  // so follows the mount, which leaves a selection made later undisturbed by further renders.
  const field = useRef<HTMLInputElement>(null);
  // The field that had the focus is gone.
  useEffect(() => field.current?.select(), []);
  return (
    <>
      <DialogHeader>
        <DialogTitle>API token created</DialogTitle>
        <DialogDescription>
          Copy the token now, it will not be shown again. Anyone with this token can read your organization's
          audit log.
        </DialogDescription>
      </DialogHeader>
      <CopyableField
        ref={field}
        id="audit-token-plaintext"
        label="API token"
        value={token}
        copyLabel="Access token"
        copyId="audit-token-copy-token"
      />
      <CopyableField
        id="audit-token-url"
        label="API URL"
        value={auditEventsAddress}
        copyLabel="URL"
        copyId="audit-token-copy-url"
      />
      <p className="text-pretty text-secondary-foreground text-sm leading-6">
        Send a GET request with the header <InlineCode>Authorization: Bearer &lt;token&gt;</InlineCode>.
        Paginate via the <InlineCode>page_info.end_cursor</InlineCode> in the response.
      </p>
      <DialogFooter>
        <DialogClose variant="primary">Done</DialogClose>
      </DialogFooter>
    </>
  );
}

/**
 * The type of `ref` is taken from `Input`, so the two can't drift apart. It may be left out, as
 * the address field does.
 */
interface CopyableFieldProps extends Pick<ComponentProps<typeof Input>, "ref"> {
  /**
   * Ties the label to the input and is the input's analytics id as well.
   */
  readonly id: string;
  /**
   * Stands above the field and may differ from the toast's wording: "API token" here, "Access
   * token copied to clipboard" there.
   */
  readonly label: string;
  readonly value: string;
  /** The value's name in toasts. */
  readonly copyLabel: string;
  /**
   * The copy button's analytics id, separate from the input's.
   */
  readonly copyId: string;
}

/**
 * Input and button get the same `value`, so the button copies the whole text whatever part of it
 * is selected.
 */
function CopyableField({ ref, id, label, value, copyLabel, copyId }: CopyableFieldProps) {
  return (
    <div className="flex flex-col gap-1.5">
      <Label htmlFor={id}>{label}</Label>
      <div className="flex gap-1.5">
        <Input
          ref={ref}
          id={id}
          analyticsId={id}
          analyticsCategory="audit-log"
          size="sm"
          className="flex-1 font-mono"
          readOnly
          value={value}
        />
        <CopyButton label={copyLabel} text={value} analyticsId={copyId} />
      </div>
    </div>
  );
}
