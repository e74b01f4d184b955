export const en = {
  messageNotifyEnergyMeasure:
    'The month is over. Do you know how much electricity your home has used? See where you can save.',
};

type English = typeof en;
declare module '../../app/texts/translate' {
  interface TextTable extends English {}
}
