/*
 * Chooses which of three forms the dialog of secrets shows and mounts it under a key. The caller
 * owns whether the dialog is open: changes go up through onOpenChange, and each form gets an
 * onClose that asks for false the same way.
 */
import { Fragment } from "react";
import { Dialog, DialogContent } from "@/client/kit/overlays/dialog";
import { useOpenings } from "@/client/kit/overlays/use-openings";
import { CreateSecretForm } from "./create-secret-form";
import { EditSecretForm } from "./edit-secret-form";
import { RotateSecretForm } from "./rotate-secret-form";

interface OpenState {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

interface NamedSecret {
  readonly secretId: string;
  readonly secretName: string;
}

type SecretDialogProps = OpenState &
  (
    | { readonly mode: "create" }
    | ({ readonly mode: "rotate" } & NamedSecret)
    | ({ readonly mode: "edit"; readonly description: string } & NamedSecret)
  );

/** Adds a secret, replaces its value or changes its description. A value is typed here and never shown again. */
export function SecretDialog(props: SecretDialogProps) {
  const { open, onOpenChange } = props;
  // Serves as the key of the form: when it changes, React discards the form with what was typed in
  // it and mounts a new one.
  const openings = useOpenings(open);
  return (
    <Dialog open={open} onOpenChange={(next) => onOpenChange(next)}>
      <DialogContent className="max-w-120">
        <Fragment key={openings}>{drawForm(props)}</Fragment>
      </DialogContent>
    </Dialog>
  );
}

function drawForm(props: SecretDialogProps) {
  const onClose = () => props.onOpenChange(false);
  switch (props.mode) {
    case "create":
      return <CreateSecretForm onClose={onClose} />;
    case "rotate":
      return <RotateSecretForm secretId={props.secretId} name={props.secretName} onClose={onClose} />;
    case "edit":
      // The description is a key here, so a changed one makes the form start again from the new
      // text.
      return (
        <EditSecretForm
          key={props.description}
          secretId={props.secretId}
          name={props.secretName}
          description={props.description}
          onClose={onClose}
        />
      );
  }
}
