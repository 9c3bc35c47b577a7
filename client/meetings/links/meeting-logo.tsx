import type { ReactNode } from "react";
import { ASSETS } from "@/client/core/logos/logos";
import { ZoomLogo } from "@/client/core/ui/zoom-logo";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";

const SIZE = "size-3 shrink-0";

/** Systems that `resolveMeetingLink` knows by name. Those without a mark of their own have none here either. */
const marks: Readonly<Record<string, ReactNode>> = {
  Zoom: <ZoomLogo className={SIZE} />,
  "Microsoft Teams": <MicrosoftTeamsLogo />,
  "Google Meet": <GoogleMeetLogo />,
  Webex: null,
  "Cisco Webex": null,
  GoToMeeting: null,
  BlueJeans: null,
  Skype: null,
  Jitsi: null,
  Whereby: null,
  "Amazon Chime": null,
  Tuple: <TupleLogo />,
};

/** The small mark of what a meeting is held with; a camera for systems that we don't know. */
export function MeetingLogo({ system }: { readonly system: string }) {
  return Object.hasOwn(marks, system) ? marks[system] : <Icon name="IconVideo" className={SIZE} />;
}

interface LogoProps {
  /** 12 px wide and high unless told otherwise. */
  readonly className?: string;
}

export function MicrosoftTeamsLogo({ className }: LogoProps) {
  const address = `${ASSETS}/logos/microsoft-teams-logo.svg`;
  return <img src={address} alt="Microsoft Teams" className={cn(SIZE, className)} />;
}

export function GoogleMeetLogo({ className }: LogoProps) {
  const address = `${ASSETS}/logos/connectors/google_meet.svg`;
  return <img src={address} alt="Google Meet" className={cn(SIZE, className)} />;
}

/** Two people at one screen. */
export function TupleLogo({ className }: LogoProps) {
  return (
    <svg viewBox="0 0 12 12" fill="currentColor" aria-hidden="true" className={cn(SIZE, className)}>
      <path d="M1 1h10v2.5H1V1ZM1 5h4.25v6H1V5ZM6.75 5H11v6H6.75V5Z" />
    </svg>
  );
}
