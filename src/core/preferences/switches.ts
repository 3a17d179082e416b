import { useEffect, useState } from 'react';
import { createListeners } from '../listeners';
import { readText, writeText } from '../storage';

/** A preference that is on until someone turns it off. */
function createSwitch(key: string) {
  const listeners = createListeners<[boolean]>();
  const read = () => readText(key) !== 'off';
  return {
    read,
    onChange: listeners.add,
    set(isOn: boolean): void {
      writeText(key, isOn ? 'on' : 'off');
      listeners.notify(isOn);
    },
    // Follows the notifications rather than storage, so that the switch also works where nothing can be stored.
    useValue(): boolean {
      const [isOn, setIsOn] = useState(read);
      useEffect(() => listeners.add(setIsOn), []);
      return isOn;
    },
  };
}

export const {
  read: readProductImagesPref,
  set: setProductImagesPref,
  onChange: onProductImagesChange,
  useValue: useProductImagesPref,
} = createSwitch('pos-terminal-product-images');

export const {
  read: readOskPref,
  set: setOskPref,
  onChange: onOskChange,
  useValue: useOskPref,
} = createSwitch('pos-terminal-osk');
