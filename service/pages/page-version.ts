import { PAGE_VERSION_META } from "@/shared/releases/served-release";

/** Names the build that is asked for at an address. Both channels get the same code, each under its own version. */
export type VersionOf = (url: string) => string;

/** Tells a page which build it is. */
export function withPageVersion(html: string, version: string): string {
  return html.replace(
    "<head>",
    () => `<head>\n    <meta name="${PAGE_VERSION_META}" content="${version}" />`,
  );
}
