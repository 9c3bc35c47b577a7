/*
 * Grants access to speech recognition: from the service's own listener if no provider key is set,
 * otherwise from the provider.
 */
import { featureFlags } from "../records/feature-flags";
import { grantOwnListener } from "../speech/own-grant";
import { askProviderForGrant } from "../speech/provider-grant";
import { operations } from "./operations";

export const speech = operations({
  async createSpeechAccessGrant({ user, service }) {
    const key = process.env.DEEPGRAM_API_KEY;
    if (!key) return { data: grantOwnListener(service, user.id) };
    // Anything but true, a missing flag included, counts as outside the EU.
    const isInEu = featureFlags(service.trialDesk.read().flags).deepgram_eu_endpoint === true;
    return { data: await askProviderForGrant({ key, isInEu }) };
  },
});
