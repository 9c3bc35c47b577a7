import type { CalendarEvent } from "@/api/types";
import { checkAddress } from "@/shared/address/check-address";
import { filledText } from "@/shared/plain-values";

export interface MeetingLink {
  /** The system with which the meeting is held, such as "Zoom". */
  readonly system: string | null;
  /** A page on the web: whoever sent the invitation wrote it, so nothing else counts as a link. */
  readonly link: string | null;
}

const NO_LINK: MeetingLink = { system: null, link: null };

/** A name that may stand once before a provider's domain, such as that of a company. */
const SUBDOMAIN = "(?:[a-z0-9-]+\\.)?";

/** Their meeting addresses, without the scheme. The first one that a text holds counts, wherever it stands. */
const conferencingProviders = [
  ["Zoom", `${SUBDOMAIN}zoom\\.(?:us|com)`],
  ["Microsoft Teams", "teams\\.(?:microsoft|live)\\.com"],
  ["Google Meet", "(?:meet\\.google\\.com|g\\.co/meet)"],
  ["Webex", `${SUBDOMAIN}webex\\.com`],
  ["Cisco Webex", `${SUBDOMAIN}(?:webex|ciscowebex)\\.com`],
  ["GoToMeeting", `${SUBDOMAIN}gotomeeting\\.com`],
  ["BlueJeans", `${SUBDOMAIN}bluejeans\\.com`],
  ["Skype", "(?:join\\.)?skype\\.com"],
  ["Jitsi", "(?:meet\\.jit\\.si|8x8\\.vc)"],
  ["Whereby", "(?:whereby\\.com|appear\\.in)"],
  ["Amazon Chime", `${SUBDOMAIN}chime\\.aws`],
  ["Tuple", "app\\.tuple\\.app/c"],
].map(([system = "", address]) => ({ system, pattern: new RegExp(`https://${address}/[^\\s<>"]+`, "i") }));

/** The address at which people join the meeting of an event, and its system. */
export function resolveMeetingLink(event: Pick<CalendarEvent, "provider_data"> | undefined): MeetingLink {
  const raw = event?.provider_data?.raw;
  if (!raw) return NO_LINK;
  const address = webAddressOf(fieldOf(raw.onlineMeeting, "joinUrl")) ?? webAddressOf(raw.onlineMeetingUrl);
  if (address) return matchConferencingProvider(address) ?? { system: "Online Meeting", link: address };
  const hangout = webAddressOf(raw.hangoutLink);
  if (hangout) return { system: "Google Meet", link: hangout };
  return (
    conferenceLink(raw.conferenceData) ??
    matchConferencingProvider(filledText(raw.description) ?? "") ??
    NO_LINK
  );
}

export function matchConferencingProvider(text: string): MeetingLink | undefined {
  for (const { system, pattern } of conferencingProviders) {
    const link = webAddressOf(pattern.exec(text)?.[0]);
    if (link) return { system, link };
  }
  return undefined;
}

function conferenceLink(conference: unknown): MeetingLink | undefined {
  const entries = fieldOf(conference, "entryPoints");
  const video = Array.isArray(entries)
    ? entries.find((entry) => fieldOf(entry, "entryPointType") === "video")
    : undefined;
  const link = webAddressOf(fieldOf(video, "uri"));
  if (!link) return undefined;
  const name = filledText(fieldOf(fieldOf(conference, "conferenceSolution"), "name"));
  return matchConferencingProvider(link) ?? { system: name ?? "Conference", link };
}

function fieldOf(value: unknown, name: string): unknown {
  return typeof value === "object" && value !== null ? (value as Record<string, unknown>)[name] : undefined;
}

function webAddressOf(value: unknown): string | undefined {
  const address = filledText(value);
  return address && checkAddress(address)?.kind === "web" ? address : undefined;
}
