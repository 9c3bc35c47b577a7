import { Link } from "@tiptap/extension-link";
import { checkAddress } from "@/shared/address/check-address";

/** Links to a claim that a wiki page records about itself. */
const CLAIM_SCHEME = "wiki-claim:";

/**
 * Linked text of every kind: web addresses, links into the client, citations and wiki claims. The address is kept as
 * written; text typed at either edge stays outside.
 */
export const link = Link.extend({ inclusive: false }).configure({
  openOnClick: false,
  // Documents are shared: another client may have written anything.
  isAllowedUri: (address: unknown, { defaultValidate }) =>
    typeof address === "string"
      ? defaultValidate(address) ||
        address.startsWith(CLAIM_SCHEME) ||
        checkAddress(address)?.kind === "client"
      : !address,
});
