/*
 * Turns a connection into a language model of the AI SDK. The address is checked first; then the
 * kind of credentials picks the way in, and the interface picks the package, which gets a base
 * address, the key and a `fetch` bound to the typed address. An unusable address or service
 * account key is thrown as a `ModelFailure` whose message quotes neither.
 */
import type { LanguageModelV3 } from "@ai-sdk/provider";
import { z } from "zod";
import type { ModelConnection } from "./model-connection";
import { ModelFailure } from "./model-failure";
import { agentPlatformBase, agentPlatformPlace, requestBase } from "./request-address";

/** A provider's half of a conversation: what speaks the model's interface. Its package is loaded when first needed. */
export async function openModel(connection: ModelConnection): Promise<LanguageModelV3> {
  const { baseUrl, credentials } = connection;
  // Something like "localhost:8080" does parse, with "localhost:" as its protocol, so parsing
  // alone isn't enough. The functions below parse the address again and count on this check.
  if (!URL.canParse(baseUrl) || !/^https?:$/.test(new URL(baseUrl).protocol)) {
    throw new ModelFailure("The address isn't a web address.", { kind: "other" });
  }
  return credentials.kind === "api_key"
    ? openByKey(connection, credentials.apiKey)
    : openByServiceAccount(connection, credentials.json);
}

async function openByKey({ api, baseUrl, modelId }: ModelConnection, apiKey: string) {
  // `requestBase` drops the query of the typed address; `fetchFrom` gets that address whole and
  // puts the query back on each request.
  const settings = { baseURL: requestBase(api, baseUrl), apiKey, fetch: fetchFrom(baseUrl) };
  switch (api) {
    case "openai_responses": {
      const { createOpenAI } = await import("@ai-sdk/openai");
      return createOpenAI(settings).responses(modelId);
    }
    case "openai_chat_completions": {
      const { createOpenAICompatible } = await import("@ai-sdk/openai-compatible");
      return createOpenAICompatible({ ...settings, name: "openai", includeUsage: true })(modelId);
    }
    case "anthropic_messages": {
      const { createAnthropic } = await import("@ai-sdk/anthropic");
      return createAnthropic(settings)(modelId);
    }
    case "google_genai": {
      const { createGoogleGenerativeAI } = await import("@ai-sdk/google");
      return createGoogleGenerativeAI(settings)(modelId);
    }
  }
}

const serviceAccount = z.object({
  client_email: z.string(),
  private_key: z.string(),
  private_key_id: z.string().optional(),
});

async function openByServiceAccount({ api, baseUrl, modelId }: ModelConnection, json: string) {
  const place = agentPlatformPlace(baseUrl);
  if (!place) {
    throw new ModelFailure("The address names no project and location of Google Cloud.", { kind: "other" });
  }
  const { client_email, private_key, private_key_id } = readServiceAccount(json);
  const settings = {
    project: place.projectId,
    location: place.location,
    baseURL: agentPlatformBase(api, place),
    fetch: fetchFrom(baseUrl),
    googleCredentials: {
      clientEmail: client_email,
      privateKey: private_key,
      ...(private_key_id && { privateKeyId: private_key_id }),
    },
  };
  switch (api) {
    case "google_genai": {
      const { createVertex } = await import("@ai-sdk/google-vertex/edge");
      return createVertex(settings)(modelId);
    }
    case "anthropic_messages": {
      const { createVertexAnthropic } = await import("@ai-sdk/google-vertex/anthropic/edge");
      return createVertexAnthropic(settings)(modelId);
    }
    // Both OpenAI interfaces end up here, as in `agentPlatformBase`, which gives them the same
    // endpoint.
    default: {
      const { createVertexMaas } = await import("@ai-sdk/google-vertex/maas/edge");
      return createVertexMaas(settings)(modelId);
    }
  }
}

function readServiceAccount(json: string) {
  try {
    // Text that isn't JSON and JSON without an email or a private key fail alike, in the one
    // `catch`.
    return serviceAccount.parse(JSON.parse(json));
  } catch {
    // What is wrong with it would quote the key.
    throw new ModelFailure("This isn't the JSON key of a service account.", { kind: "refused_key" });
  }
}

/**
 * Asks the model's own address only: a redirect would take the key elsewhere. Some gateways want a query with every
 * request, which the packages leave out.
 */
function fetchFrom(baseUrl: string): typeof fetch {
  const { searchParams } = new URL(baseUrl);
  return (input, init) => {
    const address = new URL(input instanceof Request ? input.url : input);
    // `set` replaces a parameter of the same name instead of adding a second one. With
    // "?api-version=3" in the typed address, each request ends up with exactly that value.
    for (const [name, value] of searchParams) address.searchParams.set(name, value);
    // A long conversation is sent with each step: as bytes it isn't looked through once more.
    const body = typeof init?.body === "string" ? Buffer.from(init.body) : init?.body;
    // With "manual" a redirect comes back as a 3xx answer instead of being followed, and
    // `failureOf` makes a sentence for admins of it.
    return fetch(address, { ...init, ...(body && { body }), redirect: "manual" });
  };
}
