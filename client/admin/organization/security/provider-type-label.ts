/**
 * Turns a provider's type into a readable label by splitting camel case and then writing each word
 * by its own rule.
 */
const VERSION = /^v\d/;

/** "genericSaml v2" reads "Generic SAML v2". */
export function providerTypeLabel(type: string): string {
  return type
    .replace(/([a-z])([A-Z])/g, "$1 $2")
    .split(" ")
    .map(wordLabel)
    .join(" ");
}

function wordLabel(word: string): string {
  const capitals = word.toUpperCase();
  if (capitals === "SCIM" || capitals === "SAML") return capitals;
  // The digit in the pattern matters: “v2.0” stays as it is, while “vault” becomes “Vault”.
  return VERSION.test(word) ? word : word.charAt(0).toUpperCase() + word.slice(1);
}
