/*
 * Fills a Notice with three ways on: trying again, the status page and a mail to support. It keeps
 * no state of its own. A click calls onRetry, and the progress comes back from the parent as
 * isRetrying, which disables the button and shows the spinner.
 */
import { STATUS_PAGE_URL, SUPPORT_EMAIL } from "@/client/core/links/support-addresses";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { Notice } from "./notice";

/**
 * Shared by all three controls; their analyticsId tells them apart.
 */
const ANALYTICS_CATEGORY = "session-unreachable-screen";

interface SessionUnreachableScreenProps {
  /**
   * Nothing is awaited here, so a parent that passes an async function must deal with its failure
   * itself.
   */
  readonly onRetry: () => void;
  /**
   * While true, the disabled button keeps a second request from being started by another click.
   */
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
      <ExternalLink
        variant="outline"
        size="sm"
        href={STATUS_PAGE_URL}
        analyticsId="status-page"
        analyticsCategory={ANALYTICS_CATEGORY}
      >
        Korvel status
      </ExternalLink>
      <ExternalLink
        variant="outline"
        size="sm"
        href={`mailto:${SUPPORT_EMAIL}`}
        analyticsId="email-support"
        analyticsCategory={ANALYTICS_CATEGORY}
      >
        Email support
      </ExternalLink>
    </Notice>
  );
}
