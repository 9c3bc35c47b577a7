/*
 * Checks the labels of camel-case types, the capitals of SCIM and SAML, and versions, which stay
 * as they are.
 */
import { expect, test } from "vitest";
import { providerTypeLabel } from "./provider-type-label";

test.each([
  ["companyScim v2.0", "Company SCIM v2.0"],
  ["genericSaml", "Generic SAML"],
  ["SCIM V2", "SCIM V2"],
  ["cloudDirectory", "Cloud Directory"],
  ["vault", "Vault"],
])("a provider of type %j is called %j", (type, label) => {
  expect(providerTypeLabel(type)).toBe(label);
});
