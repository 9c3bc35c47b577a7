/*
 * Turns the icon fields of a card's view into pictures, one for the main button and one for the
 * start of the card. Both components take plain view data and hold no state, so a new icon value
 * has to be handled here as well as in the view that picks it.
 */
import type { ReactNode } from "react";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { ZoomLogo } from "@/client/core/ui/zoom-logo";
import { Icon } from "@/client/kit/icons/icon";
import { GoogleMeetLogo, MicrosoftTeamsLogo, TupleLogo } from "@/client/meetings/links/meeting-logo";
import type { NotificationCardView } from "./notification-card-view";

const SIZE = "size-3.5 shrink-0";

/**
 * The keys must match the conferencing system's name letter for letter. A system without an entry,
 * or null, gets the Google Meet logo.
 */
const conferencingLogos: Readonly<Record<string, ReactNode>> = {
  "Microsoft Teams": <MicrosoftTeamsLogo className={SIZE} />,
  Tuple: <TupleLogo className={SIZE} />,
  Zoom: <ZoomLogo className={SIZE} />,
};

/** The small picture on a card's main button. */
export function ButtonPicture({ icon }: { readonly icon: NonNullable<NotificationCardView["ctaIcon"]> }) {
  if (icon === "korvel") return <LogoMark className={SIZE} />;
  // The words beside it say what the button does.
  return (
    <span aria-hidden="true">
      {conferencingLogos[icon.conferencingSystem ?? ""] ?? <GoogleMeetLogo className={SIZE} />}
    </span>
  );
}

/** What a card is about, at its start. */
export function CardPicture({ icon }: { readonly icon: NotificationCardView["notificationIcon"] }) {
  // Handled first, so that only the two named icons are left to tell apart below.
  if (typeof icon === "object") {
    return <img src={icon.logoUrl} alt="" draggable={false} className="size-8 shrink-0 rounded-md" />;
  }
  return (
    <span className="flex size-8 shrink-0 items-center justify-center rounded-md bg-accent">
      {icon === "korvel" ? (
        <LogoMark className="size-4.5" />
      ) : (
        <Icon name="IconCalendar2" size={18} className="text-icon-stroke" />
      )}
    </span>
  );
}
