import type { Nullable } from '@corvantile/corv-shared/common/types/lang';

/** How the game's chat announces, in each of its languages, that a player has finished the bot lane's quest. */
export const ADC_QUEST_COMPLETE_CHAT_PHRASES: readonly string[] = [
  'Bot Quest Complete', // English
  'اكتملت مهمة المسار السفلي', // Arabic
  'úkol pro spodní lajnu', // Czech
  'Unten-Quest abgeschlossen', // German
  'αποστολή Κάτω λωρίδας ολοκληρώθηκε', // Greek
  'completó la misión del carril inferior', // Spanish
  'Misión de la calle inferior completada', // Spanish
  'Quête de la voie du bas accomplie', // French
  'Alsó ösvényes küldetés teljesítve', // Hungarian
  'Misi Bot Selesai', // Indonesian
  'Missione corsia inferiore completata', // Italian
  'ボットクエスト完了', // Japanese
  '하단 퀘스트 완료', // Korean
  'zadanie dolnej alei', // Polish
  'Missão da rota inferior cumprida', // Portuguese
  'Misiune pentru culoarul de jos îndeplinită', // Romanian
  'выполняет задание для нижней линии', // Russian
  'ภารกิจเลนล่างเสร็จสิ้น', // Thai
  'alt koridor hedefini tamamladı', // Turkish
  'Nhiệm Vụ Đường Dưới Hoàn Thành', // Vietnamese
  '下路任务完成', // Chinese (simplified)
  '下路任务已完成', // Chinese (simplified)
  '下路任務完成', // Chinese (traditional)
];

/** Whether the line announces this player's quest. The game's API doesn't report it: the chat is the only sign. */
export function isAdcQuestCompleteChatLine(chatLine: string, gameName: Nullable<string>): boolean {
  // Every line contains the empty text.
  if (!gameName) return false;
  const line = chatLine.toLowerCase();
  const mentions = (text: string) => line.includes(text.toLowerCase());
  return mentions(gameName) && ADC_QUEST_COMPLETE_CHAT_PHRASES.some(mentions);
}
