/*
 * Shows brand marks, inline text styles and confetti side by side. Marks takes two burst functions
 * and one emoji lookup from hooks, then uses them in otherwise fixed markup. The mention and link
 * samples get their classes from the shared helpers, so they follow any change made there.
 */
import { useMessageEmojiPlugin } from "@/client/core/emojis/use-message-emoji-plugin";
import { resourceKinds, resourceLinkClassName } from "@/client/core/links/resource-links";
import { businessAgentLogoUrl, githubLogoUrl, mcpLogoUrl, telegramLogoUrl } from "@/client/core/logos/logos";
import { mentionChipClassName, mentionLinkClassName } from "@/client/core/mentions/mention-chip";
import { useConfettiBurst } from "@/client/core/ui/confetti";
import { LogoMark } from "@/client/core/ui/logo-mark";
import { ZoomLogo } from "@/client/core/ui/zoom-logo";
import { Specimen } from "@/client/gallery/specimen";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";

/**
 * Kept outside the component so that each render passes the same array to useConfettiBurst. An
 * array written inside Marks would be new each time and would defeat any comparison by identity.
 */
const SEARCHING = ["🔍", "🗺️", "🧭", "👀"];

/**
 * Both bursts come from separate hook calls, one with the default pieces and one with SEARCHING,
 * and each has its own button. The hooks have to run on every render in the same order, so none of
 * them may move into a condition.
 */
function Marks() {
  const throwPaper = useConfettiBurst();
  const throwEmoji = useConfettiBurst(SEARCHING);
  // Only whether there is a result counts here, not what it is: undefined is read as still
  // loading, and the sentence under the mentions changes once a later render gets a value.
  const hasEmoji = useMessageEmojiPlugin(":wave:") !== undefined;
  return (
    <>
      <Specimen title="Logos" note="Those of one colour are inverted in the dark theme.">
        <LogoMark className="size-8 text-primary" />
        <ZoomLogo className="size-8" />
        <img src={telegramLogoUrl} alt="Telegram" className="size-8" />
        {[githubLogoUrl, mcpLogoUrl, businessAgentLogoUrl].map((address) => (
          <img key={address} src={address} alt="" className="size-8 dark:invert" />
        ))}
      </Specimen>
      <Specimen title="Mentions and links to pages" className="block max-w-prose text-document">
        Ask <span className={mentionChipClassName()}>@here</span> or{" "}
        <a href="#marks" className={mentionLinkClassName()}>
          @Ana Ruiz
        </a>{" "}
        about{" "}
        <a href="#marks" className={resourceLinkClassName()}>
          <Icon name={resourceKinds.canvas.icon} /> Launch plan
        </a>{" "}
        and{" "}
        <a href="#marks" className={resourceLinkClassName()}>
          <Icon name={resourceKinds.automation.icon} /> Weekly digest
        </a>{" "}
        before Friday. {hasEmoji ? "Emoji are loaded." : "Emoji are loading."}
      </Specimen>
      <Specimen title="Commented, added and removed" className="block max-w-prose text-document">
        <span className="border-commented-edge border-b-2 bg-commented">Who answers support mail?</span> We
        open the beta with <del className="bg-removed text-removed-foreground">twenty</del>{" "}
        <ins className="bg-added text-added-foreground no-underline">forty</ins> teams.{" "}
        <span className="border-commented-edge border-b-2 bg-commented-strong">The comment that is open</span>
      </Specimen>
      <Specimen title="Confetti" note="Click fast for more.">
        <Button variant="outline" analyticsId={null} onClick={throwPaper}>
          Paper
        </Button>
        <Button variant="outline" analyticsId={null} onClick={throwEmoji}>
          Emoji
        </Button>
      </Specimen>
    </>
  );
}

export default { title: "Marks, mentions and confetti", view: Marks };
