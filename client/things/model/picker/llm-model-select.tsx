/*
 * Works out which model is in force and shows it on a trigger, whose menu lets another be chosen.
 * An explicit choice is resolved against the loaded options; without one, a chain of inherited
 * settings decides. Choices of model and mode are written into the caller's config, and the model
 * is also reported by itself. Settings use the same component with `modelOnly`, which replaces the
 * chain by a single default and removes everything about modes.
 */
import type { SetStateAction } from "react";
import type { LlmModelOption } from "@/api/types";
import type { LlmConfig } from "@/client/core/chat/llm-config";
import { resolveModelOption } from "@/client/core/queries/model-options";
import { isOrgAdmin } from "@/client/core/session/org-admin";
import { useSession } from "@/client/core/session/session";
import { AppLink } from "@/client/kit/basics/app-link";
import type { ButtonVariantProps } from "@/client/kit/buttons/button-variants";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from "@/client/kit/menus/dropdown-menu";
import { DropdownMenuItem, DropdownMenuSeparator } from "@/client/kit/menus/dropdown-menu-items";
import { ModelLogo } from "@/client/things/model/model-logo";
import { defaultModelOf, type InheritedModel } from "@/client/things/model/model-options";
import { useLlmModelOptions } from "@/client/things/model/use-llm-model-options";
import { ChatModeGroup } from "./chat-mode-group";
import { LlmModelMenu } from "./llm-model-menu";

export interface LlmModelSelectProps extends ButtonVariantProps {
  /**
   * The first place where a model is looked for. It belongs to the caller, and nothing of it is
   * copied into state here.
   */
  readonly llmConfig: LlmConfig;
  readonly onLLMConfigChange: (change: SetStateAction<LlmConfig>) => void;
  /** The model in force while `llmConfig` names none: a chat's, a person's or an organisation's. */
  readonly selectedModelAlias?: string | null | undefined;
  /** Null: no preference. */
  readonly onModelChange?: ((model: LlmModelOption | null) => void) | undefined;
  /** For settings, which have no say in how the assistant answers. */
  readonly modelOnly?: boolean;
  /**
   * Lets the menu answer with null. Without it, `onModelChange` gets a model each time.
   */
  readonly allowNoPreference?: boolean;
  /** For settings: what holds while nothing is chosen, and the words that mark it. */
  readonly inheritedDefaultModel?: string | null | undefined;
  readonly inheritedDefaultLabel?: string;
  /**
   * For chats: comes before the user's and the organisation's defaults. Has no effect with
   * `modelOnly`.
   */
  readonly canvasDefaultModel?: string | null | undefined;
  /**
   * Skips the user's default but not the organisation's, and has no effect with `modelOnly`.
   */
  readonly ignoreUserDefaultModel?: boolean;
  /**
   * Not enough by itself: the link also needs a user who is an admin of the organisation.
   */
  readonly showManageModelsLink?: boolean;
  /**
   * Applies to the trigger and is handed on to the models and modes in the menu.
   */
  readonly disabled?: boolean;
  readonly className?: string | undefined;
}

/** Chooses the language model of a message, a chat or a setting, for chats also how the assistant answers. */
export function LlmModelSelect({
  llmConfig,
  onLLMConfigChange,
  selectedModelAlias,
  onModelChange,
  modelOnly = false,
  allowNoPreference = false,
  inheritedDefaultModel,
  inheritedDefaultLabel = "Default",
  canvasDefaultModel,
  ignoreUserDefaultModel = false,
  showManageModelsLink = false,
  disabled = false,
  size = "iconSm",
  variant = "outline",
  className,
}: LlmModelSelectProps) {
  const options = useLlmModelOptions();
  const { user } = useSession();

  // The order is the precedence, and the first entry that resolves to a model wins. With no canvas
  // default, a user default that is gone and "swift" at the organisation, the chat falls to Swift.
  // When none resolves, the option flagged as default is taken.
  const inherited: InheritedModel[] = modelOnly
    ? [{ value: inheritedDefaultModel, words: inheritedDefaultLabel }]
    : [
        canvasDefaultModel,
        ignoreUserDefaultModel ? null : user?.default_model,
        user?.organization?.default_model,
      ].map((value) => ({ value, words: "Default" }));
  // Made from the same `options` that feed the menu, which finds the default's row by comparing
  // objects.
  const defaultModel = defaultModelOf(options, inherited);

  // The config wins over the alias: "balanced" in the config and "swift" as alias give Balanced,
  // and the alias counts again once the config's model is null.
  const chosenValue = llmConfig.model?.value ?? selectedModelAlias;
  // Also takes the replacements, which `defaultModelOf` uses too, so chosen and inherited values
  // are resolved by the same rule.
  const chosen = resolveModelOption(options.models, chosenValue, options.model_replacements);
  // A model that is gone stands for none: the menu must not claim another one.
  const shown = chosenValue ? chosen : defaultModel.option;
  // Falls back to the prompt when the chosen model is gone or no default exists. The spoken label
  // then drops its "Model:" prefix, as there is no model to name.
  const label = shown?.label ?? "Choose a model";
  // Settings ignore a mode even if their config carries one, so it appears neither on the trigger
  // nor in its spoken label.
  const mode = modelOnly ? null : llmConfig.mode;

  const chooseModel = (model: LlmModelOption | null) => {
    // Built on the current config and not on the one from this render, so the mode is kept. The
    // mode's own handler does the same for the model.
    onLLMConfigChange((current) => ({ ...current, model }));
    // Null means "No preference". A caller that passes `selectedModelAlias` has to clear it in
    // answer, or the alias goes on deciding what the trigger shows.
    onModelChange?.(model);
  };

  // The menu gets three cases: null without a chosen value, undefined when that value resolves to
  // nothing, else the option. The content is `relative` with visible overflow because the details
  // card is placed against it and stands outside its edges.
  return (
    <DropdownMenu>
      <DropdownMenuTrigger
        variant={variant}
        size={size}
        disabled={disabled}
        aria-label={[shown ? `Model: ${label}` : label, mode?.label].filter(Boolean).join(", ")}
        analyticsId="model-select-trigger"
        analyticsCategory="model-select"
        className={cn("w-auto min-w-0 max-w-full gap-1.5 px-2.5 text-sm", className)}
      >
        {shown && <ModelLogo option={shown} />}
        <span className="truncate">{label}</span>
        {modelOnly && !chosenValue && shown && (
          <span className="shrink-99 truncate font-normal text-muted-foreground">{defaultModel.words}</span>
        )}
        {mode && <span className="font-normal text-muted-foreground">{mode.label}</span>}
        <Icon name="IconChevronBottom" size={14} className="shrink-0 opacity-50" />
      </DropdownMenuTrigger>
      <DropdownMenuContent
        align="start"
        className="relative w-72 overflow-visible p-0"
        onKeyDown={(event) => {
          // Back from the models to their filter; a menu would close.
          if (event.key === "Tab") event.preventBaseUIHandler();
        }}
      >
        <LlmModelMenu
          models={options.models}
          chosen={chosenValue ? (chosen ?? undefined) : null}
          defaultModel={defaultModel}
          allowNoPreference={allowNoPreference}
          disabled={disabled}
          onModelChange={chooseModel}
        >
          {!modelOnly && (
            <ChatModeGroup
              value={mode?.value}
              disabled={disabled}
              onModeChange={(chosenMode) =>
                onLLMConfigChange((current) => ({ ...current, mode: chosenMode }))
              }
            />
          )}
          {showManageModelsLink && isOrgAdmin(user) && (
            <div className="px-1 pb-1">
              <DropdownMenuSeparator className="mt-0" />
              <DropdownMenuItem
                analyticsId="model-select-manage-models"
                analyticsCategory="model-select"
                render={
                  <AppLink unstyled to="/settings/org/models">
                    Manage models
                  </AppLink>
                }
              />
            </div>
          )}
        </LlmModelMenu>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
