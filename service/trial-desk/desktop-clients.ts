import type { DesktopRegistration } from "@/shared/local-service/desktop-registration";
import { isLoopbackHost } from "../gateway/origins";
import { collection, type Store, type StoredRecord } from "../store/store";

/** A desktop client that started on this machine; its id is the origin of its pages. */
interface DesktopClient extends StoredRecord {
  readonly control_url: string | null;
  readonly registered_at: string;
}

export const desktopClients = collection<DesktopClient>("desktop-clients");

/** Each start of the client may bring a new port, so old ones are forgotten. */
const REMEMBERED = 8;

export function registerDesktopClient(store: Store, registration: DesktopRegistration, now: number): boolean {
  const origin = loopbackUrl(registration.pages_origin)?.origin;
  const control = registration.control_url ? loopbackUrl(registration.control_url) : null;
  if (!origin || control === undefined) return false;
  desktopClients(store).remove(origin);
  desktopClients(store).put({
    id: origin,
    control_url: control?.href ?? null,
    registered_at: new Date(now).toISOString(),
  });
  for (const old of desktopClients(store).list().slice(0, -REMEMBERED)) desktopClients(store).remove(old.id);
  return true;
}

export function isDesktopOrigin(store: Store, origin: string): boolean {
  return desktopClients(store).get(origin) !== undefined;
}

function loopbackUrl(address: string): URL | undefined {
  if (!URL.canParse(address)) return undefined;
  const url = new URL(address);
  return url.protocol === "http:" && isLoopbackHost(url.host) ? url : undefined;
}
