interface TrustedTypes {
  readonly createPolicy: (
    name: "default",
    rules: {
      readonly createHTML: (html: string, type: string, place: string) => string | null;
      readonly createScript: (script: string) => string;
      readonly createScriptURL: (address: string) => string;
    },
  ) => void;
}

/** By these a page calls other browsers, or writes a frame without being asked. */
const TAKEN_AWAY = ["RTCPeerConnection", "webkitRTCPeerConnection", "XSLTProcessor"];

/** Ends what a page writes piece by piece: the next piece could make it the name of a frame's text. */
const BEGUN_NAME = /(?:^|[\s"'/])s(?:r(?:c(?:do?)?)?)?$/i;

/**
 * The page's policy keeps it from every address, but knows no rule for calls to other browsers, which would carry what the
 * page reads to anybody. So it loses them, and the frames in which it would find them again: those drawn from a text.
 */
export function withoutCalls(): void {
  const page = globalThis as { trustedTypes?: TrustedTypes } & Record<string, unknown>;
  for (const name of TAKEN_AWAY) delete page[name];
  page.trustedTypes?.createPolicy("default", {
    createHTML(html, _type, place) {
      if (place.endsWith("srcdoc")) return null;
      const written = html.replace(/srcdoc/gi, "no$&");
      return place.startsWith("Document") && BEGUN_NAME.test(written) ? `${written} ` : written;
    },
    createScript: (script) => script,
    createScriptURL: (address) => address,
  });
  // Libraries that an app brings along would want policies of their own, and do without where there are none.
  delete page.trustedTypes;
}
