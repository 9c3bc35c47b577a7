import { googleContactUrl } from "@/client/connections/cards/ingress-email/google-contact";
import { useIngressEmail } from "@/client/connections/cards/ingress-email/use-ingress-email";
import { useCopyToClipboard } from "@/client/core/ui/use-copy-to-clipboard";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { FeedbackButton } from "@/client/kit/basics/feedback-button";
import { showErrorToast, showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { Icon } from "@/client/kit/icons/icon";
import { SettingsRow } from "@/client/settings/layout/settings-row";
import { OrgChannelLayout } from "../org-channel-layout";

/** The organisation's address for mails. */
export function IngressEmailChannelSection() {
  const { isConnected, address, isBusy, enable, disconnect } = useIngressEmail();
  return (
    <OrgChannelLayout
      action={
        isConnected
          ? {
              kind: "disconnect",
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

const COPIED_MS = 1500;

function IngressEmailAddressActions({ email }: { readonly email: string }) {
  const [copy, isCopied] = useCopyToClipboard(COPIED_MS);
  const look = { variant: "outline", size: "xs", analyticsCategory: "settings" } as const;
  const handleCopy = async () => {
    if (await copy(email)) showSuccessToast("Email address copied to clipboard");
    else showErrorToast("Failed to copy to clipboard");
  };
  return (
    <div className="flex flex-wrap gap-2">
      <FeedbackButton
        {...look}
        analyticsId="ingress-email-copy"
        isConfirmed={isCopied}
        feedbackContent={<Icon name="IconCheckmark2" size={12} />}
        onClick={() => void handleCopy()}
      >
        <Icon name="IconSquareBehindSquare2" size={12} />
        Copy address
      </FeedbackButton>
      <ExternalLink {...look} href={googleContactUrl(email)} analyticsId="ingress-email-add-contact">
        <Icon name="IconPeopleAdd" size={12} />
        Add to Google Contacts
      </ExternalLink>
    </div>
  );
}
