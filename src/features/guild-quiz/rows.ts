import type { ItemPair } from '#state/public-def/items';

/** A statement that is right or wrong; only the server knows which. */
export interface QuizQuestionRow {
  id: number;
  describe: string;
}

declare module '#features/guild/rows' {
  interface GuildParameters {
    /** Seconds before the first question, for an answer, and between two rounds. */
    AnsweringWaitingTime: number;
    AnsweringTime: number;
    IntermediateWaitingTime: number;
    /** Questions of a round. */
    AnsweringNumber: number;
    /** For each right answer. */
    AnswerRewards: ItemPair[];
  }
}

declare module '#state/tables/configuration' {
  interface Configuration {
    guildQuestionBankRef: QuizQuestionRow[];
  }
}
