/*
 * Searches an outside skill directory as the user types and shows the matches as cards. The
 * feature flag is read in an outer component, so the search box and its state exist only where the
 * flag is on. Typed text passes through a debounce and a minimum length before the results
 * component mounts. From there the state of its query picks one of four views: a note that nothing
 * matched, the cards, skeletons, or an error with a retry.
 */
import { useState } from "react";
import { useApiQuery } from "@/client/core/api/queries";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { useDebouncedValue } from "@/client/core/ui/use-debounced-value";
import { Card, CardGrid } from "@/client/kit/basics/card";
import { ExternalLink } from "@/client/kit/basics/external-link";
import { ErrorState } from "@/client/kit/feedback/error-state";
import { ListSearchInput } from "@/client/kit/lists/list-search-input";
import { skillCardSkeletons } from "@/client/skills/cards/skill-card";
import { SKILL_DIRECTORY } from "@/client/things/skill/skill-directory";
import { DirectorySkillCard } from "./directory-skill-card";

const MIN_QUERY_LENGTH = 2;
const MAX_RESULTS = 10;
const RESULTS_STALE_MS = 30_000;

/** Finds skills in the outside directory, where the organisation may. */
export function SkillDirectorySearch() {
  // The strict comparison makes an absent flag count as switched off.
  const isOffered = useFeaturesConfig().features.skills_marketplace === true;
  return isOffered ? <DirectorySearch /> : null;
}

function DirectorySearch() {
  const [text, setText] = useState("");
  // This delayed copy, not the text as typed, decides both whether results are mounted and what
  // they ask for, so a burst of keystrokes does not send a request for each one.
  const query = useDebouncedValue(text);
  return (
    <search aria-label={SKILL_DIRECTORY.name} className="flex flex-col gap-2">
      <ListSearchInput
        initialValue={text}
        onSearch={setText}
        placeholder="Search 600,000+ external skills to install..."
        analyticsId="marketplace-skills-search"
        analyticsCategory="skills"
        className="w-full max-w-120"
      />
      <p className="text-secondary-foreground text-xs">
        Powered by{" "}
        <ExternalLink
          href={SKILL_DIRECTORY.url}
          analyticsId="marketplace-skills-powered-by"
          analyticsCategory="skills"
          className="text-xs"
        >
          {SKILL_DIRECTORY.name}
        </ExternalLink>
      </p>
      {query.length >= MIN_QUERY_LENGTH && <DirectoryResults query={query} />}
    </search>
  );
}

function DirectoryResults({ query }: { readonly query: string }) {
  const { data, error, isFetching, refetch } = useApiQuery(
    "get",
    "/skills/marketplace/search",
    { params: { query: { q: query, limit: MAX_RESULTS } } },
    { staleTime: RESULTS_STALE_MS },
  );
  // While nothing has arrived the optional chain gives undefined, which is not 0, so loading is
  // never reported as an empty result.
  if (data?.data.length === 0) {
    return (
      <Card role="status" className="text-secondary-foreground">
        No skills found for "{query}"
      </Card>
    );
  }
  // Data is looked at before the error, so results already held stay on screen even if a later
  // fetch of them fails.
  if (data) {
    return (
      <CardGrid>
        {data.data.map((skill) => (
          <DirectorySkillCard key={skill.listing_id} skill={skill} />
        ))}
      </CardGrid>
    );
  }
  if (!error) return <CardGrid aria-busy>{skillCardSkeletons}</CardGrid>;
  return (
    <ErrorState
      title="Failed to load skills"
      error={error}
      onRetry={() => void refetch()}
      isRetrying={isFetching}
      analyticsCategory="marketplace-skills"
    />
  );
}
