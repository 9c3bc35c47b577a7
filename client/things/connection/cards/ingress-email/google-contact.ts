import { env } from "@/shared/env/page-env";

/** The page on which the organization's address becomes one of the user's contacts. */
export function googleContactUrl(email: string): string {
  const address = new URL("/new", env.GOOGLE_CONTACTS_BASE_URL);
  address.searchParams.set("email", email);
  address.searchParams.set("givenname", "Korvel");
  return address.href;
}
