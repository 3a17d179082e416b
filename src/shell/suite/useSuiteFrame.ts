import { useEffect, useEffectEvent, useState } from 'react';
import { flushSync } from 'react-dom';
import { exitApp, onHardwareBack } from '../../core/host/mobile';
import { runBackHandler } from '../../core/navigation/backHandler';
import { type SuiteModuleId, useModuleStore } from '../../core/navigation/moduleStore';
import { useRailStore } from '../../core/navigation/railStore';
import { setProductImagesPref, useProductImagesPref } from '../../core/preferences/switches';

export type SuiteFrame = ReturnType<typeof useSuiteFrame>;

/** What is open around the active module, and the ways to leave it. */
export function useSuiteFrame() {
  const [isSettingsOpen, setIsSettingsOpen] = useState(false);
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const productImages = useProductImagesPref();

  /** One step back: the settings, what the module has open, the module. False when only the launcher is left. */
  function goBack(): boolean {
    if (isSettingsOpen) {
      setIsSettingsOpen(false);
      return true;
    }
    // A daily note lies over all that follows, and only its own button ends it.
    if (document.querySelector('.pos-dailynote-backdrop')) return true;
    const { activeModuleId, setActiveModuleId } = useModuleStore.getState();
    // Also without a module: the time clock is opened from the PIN login, too.
    if (runBackHandler()) return true;
    if (!activeModuleId) return false;
    setActiveModuleId(null);
    return true;
  }

  const handleHardwareBack = useEffectEvent(() => {
    if (!goBack()) exitApp();
  });
  // Drawn at once: on a busy device the next press could otherwise meet what this one has already closed.
  useEffect(() => onHardwareBack(() => flushSync(() => handleHardwareBack())), []);

  return {
    isSettingsOpen,
    isMenuOpen,
    productImages,
    goBack,
    /** Null chooses the launcher. */
    chooseFromRail(id: SuiteModuleId | null) {
      setIsMenuOpen(false);
      setIsSettingsOpen(false);
      useRailStore.getState().clearSearch();
      useModuleStore.getState().setActiveModuleId(id);
    },
    openSettings() {
      setIsMenuOpen(false);
      setIsSettingsOpen(true);
    },
    closeSettings: () => setIsSettingsOpen(false),
    toggleMenu: () => setIsMenuOpen(!isMenuOpen),
    closeMenu: () => setIsMenuOpen(false),
    toggleProductImages: () => setProductImagesPref(!productImages),
  };
}
