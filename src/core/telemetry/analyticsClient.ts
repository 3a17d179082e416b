// Loaded only when there is a project key. All that the client needs is bundled: it runs no code from its host.

import 'posthog-js/dist/lazy-recorder';
import { SessionReplayExtensions } from 'posthog-js/dist/extension-bundles';
import posthog, { type CapturedNetworkRequest, type CaptureResult } from 'posthog-js/dist/module.slim.no-external';
import { redactProperties, redactVoucherCode } from './redaction';

const EU_INGESTION_HOST = 'https://eu.i.posthog.com';

/** They carry text as elements do, the names of staff and guests among it. */
const TEXT_ATTRIBUTES = ['title', 'aria-label', 'alt', 'placeholder'];

const SESSION_RECORDING = {
  masked: {
    maskAllInputs: true,
    maskTextSelector: '*',
    maskAttributeFn: (name: string, value: string) => (TEXT_ATTRIBUTES.includes(name) ? '***' : value),
    recordCrossOriginIframes: false,
    // Masking is not enough for these: the order of the keys pressed spells a PIN, and a QR code holds a token.
    blockSelector: '.keypad, [data-osk-root], .qr-code',
    // Left open, the service's own settings would decide; requests carry PINs and the access token.
    recordBody: false,
    recordHeaders: false,
    maskCapturedNetworkRequestFn: (request: CapturedNetworkRequest) => ({
      ...request,
      name: redactVoucherCode(request.name),
    }),
    sampling: { mousemove: false },
  },
};

export interface AnalyticsSettings {
  projectKey: string;
  host?: string;
  recording: keyof typeof SESSION_RECORDING;
}

export type AnalyticsClient = typeof posthog;

function redactEvent(event: CaptureResult | null): CaptureResult | null {
  // A recording is a tree of elements, masked already; the depth limit would cut it to nothing.
  if (!event || event.event === '$snapshot') return event;
  return {
    ...event,
    properties: redactProperties(event.properties),
    $set: event.$set && redactProperties(event.$set),
    $set_once: event.$set_once && redactProperties(event.$set_once),
  };
}

export function initAnalyticsClient(settings: AnalyticsSettings, isRefused: boolean): AnalyticsClient {
  posthog.init(settings.projectKey, {
    api_host: settings.host || EU_INGESTION_HOST,
    person_profiles: 'identified_only',
    autocapture: false,
    capture_pageview: true,
    capture_pageleave: true,
    opt_out_persistence_by_default: true,
    opt_out_capturing_by_default: isRefused,
    // Even an opted-out client would ask its host for settings.
    advanced_disable_flags: isRefused,
    session_recording: SESSION_RECORDING[settings.recording],
    before_send: redactEvent,
    __extensionClasses: SessionReplayExtensions,
  });
  return posthog;
}
