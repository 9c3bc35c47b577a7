/*
 * Draws the dialog for the mail address from its props alone: it shows the address, copies it,
 * leads to a contact page filled in with it, and hands a press on Disconnect to its owner. It
 * fetches nothing and holds no state of its own. Without an address it still opens, with its text
 * and the Disconnect button.
 */
import { productHomeLogoUrl } from "@/client/core/logos/logos";
import { CopyButton } from "@/client/kit/basics/copy-button";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Dialog, DialogContent, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { googleContactUrl } from "./google-contact";

interface IngressEmailDialogProps {
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
  /**
   * Null and undefined are alike here: the line with the address, the copy button and the contact
   * link all go, since each needs it.
   */
  readonly address: string | null | undefined;
  /**
   * Holds back Disconnect only; copying and adding a contact go on working.
   */
  readonly isBusy: boolean;
  /**
   * Called at the press, with no question asked first. The dialog doesn't close itself afterwards:
   * whoever passes this sets `open` to false.
   */
  readonly onDisconnect: () => void;
}

/** The organization's address for mails, and what can be done with it. */
export function IngressEmailDialog({
  open,
  onOpenChange,
  address,
  isBusy,
  onDisconnect,
}: IngressEmailDialogProps) {
  // Shared by the three controls. `as const` keeps the values literal, where a plain object would
  // widen them to `string`.
  const look = { variant: "secondary", size: "sm", analyticsCategory: "onboarding" } as const;
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-md">
        <DialogHeader>
          <DialogTitle className="flex items-center gap-2.5">
            <img src={productHomeLogoUrl} alt="" className="size-7" />
            Email
          </DialogTitle>
        </DialogHeader>
        <p className="text-sm">
          Send or forward emails to Korvel to create canvases and take action with full workspace context.
        </p>
        {address && (
          <p className="text-sm">
            Ingress email: <span className="select-text break-all font-mono text-xs">{address}</span>
          </p>
        )}
        <div className="flex items-center gap-2">
          {address && (
            <>
              <Tooltip content="Copy email address">
                <CopyButton
                  {...look}
                  text={address}
                  aria-label="Copy email address"
                  analyticsId="email-ingress-dialog-copy"
                />
              </Tooltip>
              <Tooltip content="Add to Google Contacts">
                <ExternalLink
                  {...look}
                  href={googleContactUrl(address)}
                  aria-label="Add to Google Contacts"
                  analyticsId="email-ingress-dialog-add-google-contact"
                >
                  <Icon name="IconPeopleAdd" />
                </ExternalLink>
              </Tooltip>
            </>
          )}
          <Button
            {...look}
            disabled={isBusy}
            analyticsId="email-ingress-dialog-disconnect"
            className="hover:text-destructive"
            onClick={onDisconnect}
          >
            Disconnect
          </Button>
        </div>
      </DialogContent>
    </Dialog>
  );
}
