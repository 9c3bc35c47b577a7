/*
 * Offers the organisation's address for incoming mail through the shared channel layout. A single
 * hook supplies the address, the state and the calls to switch it on and off. The address row with
 * its copy and contact buttons appears as soon as there is an address.
 */
import { CopyButton } from "@/client/kit/basics/copy-button";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Icon } from "@/client/kit/icons/icon";
import { googleContactUrl } from "@/client/things/connection/cards/ingress-email/google-contact";
import { useIngressEmail } from "@/client/things/connection/cards/ingress-email/use-ingress-email";
import { SettingsRow } from "@/client/things/setting/layout/settings-row";
import { OrgChannelLayout } from "../org-channel-layout";

/** The organisation's address for mails. */
export function IngressEmailChannelSection() {
  // The action follows isConnected, but the settings follow address, so the row is left out
  // whenever the address is missing, whatever the action says.
  const { isConnected, address, isBusy, enable, disconnect } = useIngressEmail();
  return (
    <OrgChannelLayout
      action={
        isConnected
          ? {
              kind: "disconnect",
              // Both handlers use void to drop the promise, so the control gets a callback that
              // returns nothing; progress reaches it through isBusy instead. Installations stay
              // empty, as this channel has an address and no list of connections.
              onDisconnect: () => void disconnect(),
              isLoading: isBusy,
              analyticsId: "ingress-email-connection",
            }
          : {
              kind: "enable",
              onEnable: () => void enable(),
              isLoading: isBusy,
              analyticsId: "ingress-email-connect",
            }
      }
      installations={[]}
      settings={address && <IngressEmailAddress email={address} />}
    />
  );
}

/**
 * Takes the address as a plain string, so the caller has to check that there is one before
 * rendering this.
 */
function IngressEmailAddress({ email }: { readonly email: string }) {
  return (
    <SettingsRow
      label="Ingress email address"
      subTitle={
        <>
          Send emails to <span className="select-text break-all font-mono">{email}</span> to create canvases.
          Only emails from Korvel organization members will be processed.
        </>
      }
      below={<IngressEmailAddressActions email={email} />}
    />
  );
}

/**
 * Both buttons work from the same address: one copies it, the other hands it to googleContactUrl
 * to build the link.
 */
function IngressEmailAddressActions({ email }: { readonly email: string }) {
  // The const assertion keeps "outline" and "xs" as literal types; as plain strings they wouldn't
  // fit props that accept only certain names.
  const look = { variant: "outline", size: "xs", analyticsCategory: "settings" } as const;
  return (
    <div className="flex flex-wrap gap-2">
      <CopyButton
        {...look}
        text={email}
        copiedMessage="Email address copied to clipboard"
        analyticsId="ingress-email-copy"
      >
        <Icon name="IconSquareBehindSquare2" size={12} />
        Copy address
      </CopyButton>
      <ExternalLink {...look} href={googleContactUrl(email)} analyticsId="ingress-email-add-contact">
        <Icon name="IconPeopleAdd" size={12} />
        Add to Google Contacts
      </ExternalLink>
    </div>
  );
}
