/*
 * Draws one offered automation as a card with its creator, its installs and the one action that
 * fits the user. Whether the user already has a copy decides between a link to it and a button
 * that installs one. The card as a whole opens the preview through its overlay, while the menu and
 * the footer keep actions of their own. Users are not loaded here but looked up in the map that
 * the page hands to all the cards.
 */
import type { Canvas, User } from "@/api/types";
import { AppLink } from "@/client/kit/basics/app-link";
import { Badge } from "@/client/kit/basics/badge";
import { Button } from "@/client/kit/buttons/button";
import { Icon } from "@/client/kit/icons/icon";
import { UserIdsGroupAvatar } from "@/client/kit/people/user-ids-group-avatar";
import { MarketplaceListingDialog } from "@/client/marketplace/browse/template/listing/marketplace-listing-dialog";
import { SkillCard } from "@/client/skills/cards/skill-card";
import { TEMPLATES_CATEGORY } from "@/client/things/publication/install/templates-category";
import { useInstallAgentTemplate } from "@/client/things/publication/install/use-install-agent-template";
import { MarketplaceTemplateMenu } from "./marketplace-template-menu";
import { TemplateCreator } from "./template-creator";
import { formatInstallCount, templateIcon, templateIconColors, templateName } from "./template-look";

/**
 * Installers beyond this number move into the popover of the avatar group.
 */
const MAX_FACES = 3;

interface MarketplaceTemplateCardProps {
  readonly template: Canvas;
  /** Those who have installed any template of the list, as far as they are loaded. */
  readonly usersById: ReadonlyMap<string, User>;
}

/** An automation that somebody offers: to look at, and to install. */
export function MarketplaceTemplateCard({ template, usersById }: MarketplaceTemplateCardProps) {
  // Goes into the labels of the footer's controls as well, since their visible text is the same on
  // each card and wouldn't tell them apart.
  const name = templateName(template);
  // Set once the user has a copy, and then the id of that copy, not of the template. The badge and
  // the link hang on it together, so the two can't disagree.
  const installedId = template.current_user_install_canvas_id;
  // A description of mere spaces is trimmed to an empty string, which || replaces by the fallback
  // text. With ?? it would stay blank.
  return (
    <SkillCard
      overlay={<MarketplaceListingDialog template={template} />}
      icon={templateIcon(template)}
      iconColors={templateIconColors(template)}
      title={name}
      titleTrailing={
        installedId && (
          <Badge variant="secondary" size="sm">
            Installed
          </Badge>
        )
      }
      headerAction={<MarketplaceTemplateMenu template={template} />}
      description={template.content?.trim() || "No instructions added"}
      descriptionClassName="line-clamp-3 wrap-anywhere"
      meta={
        <div className="flex min-h-5 min-w-0 items-center justify-between gap-2 text-secondary-foreground text-xs">
          <TemplateCreator template={template} />
          <TemplateInstalls template={template} usersById={usersById} />
        </div>
      }
      footer={
        installedId ? (
          <AppLink
            to="/agents/$agentId"
            params={{ agentId: installedId }}
            data-tab-title={name}
            variant="outline"
            size="compact"
            aria-label={`Open your automation from ${name}`}
            analyticsId="open-installed-agent-from-library-card"
            analyticsCategory={TEMPLATES_CATEGORY}
          >
            Open your automation
          </AppLink>
        ) : (
          <InstallButton templateId={template.id} name={name} />
        )
      }
    />
  );
}

/**
 * A component of its own, so the hook runs only on cards that offer an installation, and each card
 * disables just its own button.
 */
function InstallButton({ templateId, name }: { readonly templateId: string; readonly name: string }) {
  const { installAgentTemplate, isInstalling } = useInstallAgentTemplate();
  // The button is disabled while its installation runs, so a second click can't start another one.
  return (
    <Button
      variant="secondary"
      size="compact"
      disabled={isInstalling}
      aria-label={`Install ${name}`}
      analyticsId="install-agent-template-from-library-card"
      analyticsCategory={TEMPLATES_CATEGORY}
      onClick={(event) => installAgentTemplate(templateId, event)}
    >
      <Icon name="IconArrowDownWall" size={14} />
      {isInstalling ? "Installing..." : "Install for you"}
    </Button>
  );
}

function TemplateInstalls({
  template: { install_count, installer_user_ids },
  usersById,
}: MarketplaceTemplateCardProps) {
  // The text decides for the avatars, too: without one, neither is shown.
  const text = formatInstallCount(install_count);
  if (!text) return null;
  // The set drops repeated ids, so ["a", "b", "a"] gives two faces, and missing ids give an empty
  // list. The text still follows install_count, which needn't equal the number of faces.
  return (
    <span className="flex shrink-0 items-center gap-1.5">
      <UserIdsGroupAvatar
        userIds={[...new Set(installer_user_ids)]}
        usersById={usersById}
        maxDisplayed={MAX_FACES}
        overflowType="popover"
        size="md"
        className="relative z-1"
      />
      {text}
    </span>
  );
}
