import { useTranslations } from 'use-intl';

/** The texts of the active language: `const t = useTranslator(); t('suite.kasse.cancel')`. */
export const useTranslator = () => useTranslations('pos');

export type Translator = ReturnType<typeof useTranslator>;

export type MessageKey = Parameters<Translator>[0];
