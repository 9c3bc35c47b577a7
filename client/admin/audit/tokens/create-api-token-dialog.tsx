/*
 * Asks for a name, sends it to the service and shows the token that comes back, all within one
 * dialog. `CreateApiTokenButton` holds whether the dialog is open, `CreateApiTokenDialog` counts
 * its openings, and `CreateApiToken` keeps the name and the token in its own state. Once a token
 * is there, the form gives way to `CreatedApiToken`. A new opening changes the content's key,
 * which drops both name and token.
 */
import { useQueryClient } from "@tanstack/react-query";
import { type ReactElement, useState } from "react";
import { useApiMutation } from "@/client/core/api/queries";
import { apiQueryKey } from "@/client/core/api/query-keys";
import { Button } from "@/client/kit/buttons/button";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from "@/client/kit/overlays/dialog";
import { MAX_NAME_LENGTH } from "@/shared/name-length";
import { CreatedApiToken } from "./created-api-token";

const CATEGORY = "audit-log";

/** Opens the dialog in which a token is made. */
export function CreateApiTokenButton() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <CreateApiTokenDialog
      open={isOpen}
      onOpenChange={setIsOpen}
      trigger={
        <DialogTrigger
          variant="primary"
          size="sm"
          analyticsId="audit-token-create-trigger"
          analyticsCategory={CATEGORY}
        >
          Create API token
        </DialogTrigger>
      }
    />
  );
}

interface CreateApiTokenDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  readonly trigger: ReactElement;
}

/** Asks for a name and shows the new token, this once. */
export function CreateApiTokenDialog({ open, onOpenChange, trigger }: CreateApiTokenDialogProps) {
  // Goes up on opening and not on closing: 1 at the first opening, still 1 while the dialog fades,
  // 2 at the next. Raising it on closing would swap the token for an empty form before the
  // reader's eyes.
  const [openings, setOpenings] = useState(0);
  return (
    <Dialog
      open={open}
      onOpenChange={(next) => {
        // The count changes here alone, so an opening that isn't reported through this handler
        // gets no new key.
        if (next) setOpenings(openings + 1);
        onOpenChange(next);
      }}
    >
      {trigger}
      <DialogContent className="max-w-120">
        {/* While a closed dialog fades it keeps its content; one that opens again begins anew. */}
        <CreateApiToken key={openings} />
      </DialogContent>
    </Dialog>
  );
}

function CreateApiToken() {
  const [name, setName] = useState("");
  // Undefined until the service has answered.
  const [token, setToken] = useState<string>();
  const queryClient = useQueryClient();
  const creation = useApiMutation("post", "/api_tokens", {
    onSuccess: ({ data }) => {
      setToken(data.token);
      // Marks the list of tokens as out of date, so that the new one turns up in it. It isn't
      // awaited, as showing the token needn't wait for the list.
      void queryClient.invalidateQueries({ queryKey: apiQueryKey("get", "/api_tokens") });
    },
    onError: (error) => void showErrorToast(error),
  });
  // Has to stay below the hooks, which React needs called in the same order in each render.
  if (token) return <CreatedApiToken token={token} />;

  // A name of blanks counts as none, so "  " can't be sent, while " Reports " goes out as
  // "Reports".
  const trimmedName = name.trim();
  const canCreate = trimmedName !== "" && !creation.isPending;
  // Checks `canCreate` itself, because Enter in the field calls it without passing the button's
  // `disabled`. While a request is pending, a second Enter would otherwise make a second token.
  const create = () => {
    if (canCreate) creation.mutate({ body: { name: trimmedName, scopes: ["audit_read"] } });
  };
  return (
    <>
      <DialogHeader>
        <DialogTitle>New API token</DialogTitle>
        <DialogDescription>
          API tokens grant read-only access to your organization's audit log. Give the token a name to help
          you identify it later.
        </DialogDescription>
      </DialogHeader>
      <div className="flex flex-col gap-1.5">
        <Label htmlFor="audit-token-name">Name</Label>
        <Input
          id="audit-token-name"
          analyticsId="audit-token-name"
          analyticsCategory={CATEGORY}
          placeholder="e.g. Grafana Production"
          maxLength={MAX_NAME_LENGTH}
          autoComplete="off"
          value={name}
          onChange={(event) => setName(event.target.value)}
          onKeyDown={(event) => {
            // Enter during composition picks a word in an input method and must not send a
            // half-written name.
            if (event.key !== "Enter" || event.shiftKey || event.nativeEvent.isComposing) return;
            event.preventDefault();
            create();
          }}
        />
      </div>
      <DialogFooter>
        <DialogClose variant="outline">Cancel</DialogClose>
        <Button
          size="sm"
          disabled={!canCreate}
          onClick={create}
          analyticsId="audit-token-create"
          analyticsCategory={CATEGORY}
        >
          Create API token
        </Button>
      </DialogFooter>
    </>
  );
}
