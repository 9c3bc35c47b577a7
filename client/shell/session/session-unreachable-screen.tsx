import { Button } from "@/client/kit/buttons/button";
import { buttonVariants } from "@/client/kit/buttons/button-variants";
import { useAnalyticsClick } from "@/client/kit/buttons/use-analytics-click";
import { Icon } from "@/client/kit/icons/icon";
import { Notice } from "./notice";
import { STATUS_PAGE_URL, SUPPORT_EMAIL } from "./support-addresses";

const ANALYTICS_CATEGORY = "session-unreachable-screen";

interface SessionUnreachableScreenProps {
  readonly onRetry: () => void;
  readonly isRetrying: boolean;
}

/** Takes the window's place while nobody knows who is signed in, because the service can't be reached. */
export function SessionUnreachableScreen({ onRetry, isRetrying }: SessionUnreachableScreenProps) {
  return (
    <Notice
      icon="IconCircleInfo"
      title="Can't reach Korvel"
      message="Check your internet connection. Korvel will reconnect automatically once it's back."
    >
      <Button
        size="sm"
        analyticsId="retry"
        analyticsCategory={ANALYTICS_CATEGORY}
        disabled={isRetrying}
        onClick={onRetry}
      >
        {isRetrying && <Icon name="IconLoader" className="animate-spin" />}
        Try again
      </Button>
      <HelpLink analyticsId="status-page" href={STATUS_PAGE_URL} label="Korvel status" />
      <HelpLink analyticsId="email-support" href={`mailto:${SUPPORT_EMAIL}`} label="Email support" />
    </Notice>
  );
}

interface HelpLinkProps {
  readonly analyticsId: string;
  readonly href: string;
  readonly label: string;
}

function HelpLink({ analyticsId, href, label }: HelpLinkProps) {
  const handleClick = useAnalyticsClick({ analyticsId, analyticsCategory: ANALYTICS_CATEGORY });
  return (
    <a
      href={href}
      target="_blank"
      rel="noreferrer"
      className={buttonVariants({ variant: "outline", size: "sm" })}
      onClick={handleClick}
    >
      {label}
    </a>
  );
}
