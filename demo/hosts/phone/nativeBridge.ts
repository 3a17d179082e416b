// The native side of @capacitor/core: what a real shell puts on the page, and what the plug-in packages call.

export type Platform = 'android' | 'ios';

/** A plug-in's methods; each takes the one record of options that its package sends. */
type NativePlugin = Record<string, (options: never) => unknown>;

interface Subscription {
  plugin: string;
  eventName: string;
  callback(event: object): void;
}

/** How the package tells the platforms apart. */
const PLATFORM_MARKS = {
  android: { androidBridge: {} },
  ios: { webkit: { messageHandlers: { bridge: {} } } },
};

/** Answers the function that sends a plug-in's event to the page and tells whether anybody listened. */
export function installNativeBridge(platform: Platform, plugins: Record<string, NativePlugin>) {
  const subscriptions = new Map<string, Subscription>();
  let lastCallbackId = 0;

  const removeListener = ({ callbackId }: { callbackId: string }) => subscriptions.delete(callbackId);
  const methodsOf = (plugin: string): NativePlugin => ({ ...plugins[plugin], removeListener });

  const Capacitor = {
    getPlatform: () => platform,
    isNativePlatform: () => true,
    PluginHeaders: Object.keys(plugins).map((plugin) => ({
      name: plugin,
      methods: [{ name: 'addListener' }, ...Object.keys(methodsOf(plugin)).map((name) => ({ name, rtype: 'promise' }))],
    })),
    nativePromise: async (plugin: string, method: string, options: never) => methodsOf(plugin)[method]?.(options),
    nativeCallback(plugin: string, _method: 'addListener', { eventName }: { eventName: string }, callback: () => void) {
      const callbackId = String(++lastCallbackId);
      subscriptions.set(callbackId, { plugin, eventName, callback });
      return callbackId;
    },
  };
  Object.assign(window, PLATFORM_MARKS[platform], { Capacitor });

  return (plugin: string, eventName: string): boolean => {
    const listening = [...subscriptions.values()].filter((to) => to.plugin === plugin && to.eventName === eventName);
    for (const { callback } of listening) callback({});
    return listening.length > 0;
  };
}
