import { isChangeTask } from "../change-task";
import { isSynthesisQuestion } from "../folder-synthesis";
import type { Turn } from "../turn";
import { draftAgenda } from "./agenda";
import {
  askAboutSkill,
  greet,
  help,
  showCode,
  showDiagram,
  showFormats,
  showSources,
  writeLong,
} from "./answers";
import { askAboutApp, buildPoll } from "./apps";
import { makeChange } from "./change";
import { changeLength, hasAttachedProposal } from "./change-length";
import { asksForNewText, changeText } from "./change-text";
import { longCommand, serverInBackground } from "./commands";
import { lookIntoConnector } from "./connectors";
import { workDesktop } from "./desktop";
import { changeDocument } from "./document";
import { showFile, showPicture } from "./files";
import { drawFolderTogether } from "./folder";
import { isAboutMeeting, tellOfMeeting } from "./meeting";
import { writeNotes } from "./notes";
import { propose } from "./proposals";
import { askForDetails, offerConnection, showAround } from "./requests";
import { setUpAutomation } from "./set-up-automation";
import { delegateResearch } from "./subagent";
import { activateSkill, searchTools, think } from "./tools";
import { compact, failOnce, fallBack, modelDisabled, reconnect } from "./troubles";
import { work } from "./work";

type Script = (turn: Turn) => Promise<void>;

/** The scripts of the assistant, by words in the question that ask for them. Several can be asked for at once. */
const SCRIPTS: readonly [RegExp, Script][] = [
  [/\b(help|what can you do)\b/i, help],
  [/^\W*(hi|hello|hey|thanks|thank you)\b/i, greet],
  [/\b(think|thinking)\b/i, think],
  [/\b(tools?|search)\b/i, searchTools],
  [/\bskills?\b/i, activateSkill],
  [/\b(shell|command|terminal)\b/i, longCommand],
  [/\bbackground\b/i, serverInBackground],
  [/\b(subagent|delegate)\b/i, delegateResearch],
  [/\b(prompts?|ask me)\b/i, askForDetails],
  [/\bconnectors?\b/i, lookIntoConnector],
  [/\b(connect|invite|feedback)\b/i, offerConnection],
  [/\bpropos(e|es|ed|al|als)\b/i, propose],
  [/\bfiles?\b/i, showFile],
  [/\b(picture|image)\b/i, showPicture],
  [/\b(citations?|cite|sources?)\b/i, showSources],
  [/\b(mermaid|diagram)\b/i, showDiagram],
  [/\bcode\b/i, showCode],
  [/\b(markdown|table)\b/i, showFormats],
  [/\blong\b/i, writeLong],
  [/\bwrite (it |this )?(in|into|to) the canvas\b/i, changeDocument],
  [/\bdraft an agenda\b/i, draftAgenda],
  [/\bcompact\b/i, compact],
  [/\bfallback\b/i, fallBack],
  [/\breconnect\b/i, reconnect],
  [/\bmodel disabled\b/i, modelDisabled],
  [/\berror\b/i, failOnce],
];

/** Plays the turn, with all that is handed to it before its end. */
export async function answerQuestion(running: Turn): Promise<void> {
  const turn = withNotes(running);
  const { asksForNotes, setsUpAutomation, text } = turn.question;
  const task = asksForNotes ? writeNotes : setsUpAutomation ? setUpAutomation : undefined;
  if (task) {
    await task(turn);
    turn.commit();
  }
  let texts = task ? turn.takeSteered() : [text];
  while (texts.length > 0) {
    for (const text of texts) {
      // What was handed to the turn meanwhile is a question of its own.
      const asked = { ...turn, question: { ...turn.question, text } };
      for (const script of scriptsFor(text, asked)) {
        // Most of them look at the canvas.
        await turn.service.prepareReading(turn.chat().canvas_id);
        await script(asked);
        // What the next one says is a message of its own.
        turn.commit();
      }
    }
    texts = turn.takeSteered();
  }
}

/** After every step the scripts note what was handed to the turn meanwhile. */
function withNotes(turn: Turn): Turn {
  return {
    ...turn,
    async finish(...results) {
      await turn.finish(...results);
      for (const text of turn.takeSteered()) {
        await turn.say(`Understood: “${text}”. I'll go on with that in mind.`);
        turn.commit();
      }
    },
  };
}

function scriptsFor(text: string, turn: Turn): Script[] {
  if (isSynthesisQuestion(text)) return [drawFolderTogether];
  if (isChangeTask(text)) return [makeChange];
  const changesLength = /^\W*(expand|shorten) (this|it)\W*$/i.test(text);
  if (changesLength && (hasAttachedProposal(turn) || !asksForNewText(text))) return [changeLength];
  if (asksForNewText(text)) return [changeText];
  // What is to be proposed may be called like something else that can be asked for.
  if (/^\W*propose\b/i.test(text)) return [propose];
  if (/\bcreate a (new )?skill\b/i.test(text)) return [askAboutSkill];
  if (/\bcreate an? (new )?app\b/i.test(text)) return [askAboutApp];
  if (/\bbuild (a|the) poll\b/i.test(text)) return [buildPoll];
  if (/\bmy (computer|mac|desktop)\b/i.test(text)) return [workDesktop];
  if (/^I'm new to Korvel\b/.test(text)) return [showAround];
  const chosen = SCRIPTS.filter(([words]) => words.test(text)).map(([, script]) => script);
  if (chosen.length > 0) return chosen;
  return [isAboutMeeting(turn) ? tellOfMeeting : work];
}
