import './lateScreen.css';
import { type ComponentType, createElement, useEffect } from 'react';
import { useTranslator } from '../core/i18n/translator';
import { latePiece } from '../core/latePiece';

export const moduleScreens = latePiece(() => import('./moduleScreens'));

type Screens = Awaited<ReturnType<typeof moduleScreens.load>>;

/** A module's screen, and a word in its place for as long as the modules have not arrived. */
export function lateScreen<Props extends object>(
  pick: (screens: Screens) => ComponentType<Props>,
): ComponentType<Props> {
  return function LateScreen(props: Props) {
    const { value: screens, hasFailed } = moduleScreens.useArrival();
    return screens ? createElement(pick(screens), props) : <NotYetHere hasFailed={hasFailed} />;
  };
}

function NotYetHere({ hasFailed }: { hasFailed: boolean }) {
  const t = useTranslator();
  useEffect(() => void moduleScreens.load(), []);
  return (
    <p className="late-screen" role="status">
      {t(hasFailed ? 'errors.ConnectException' : 'suite.kasse.loading')}
    </p>
  );
}
