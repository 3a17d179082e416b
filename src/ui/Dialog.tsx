import { type ReactNode, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { isInTopDialog, registerDialog } from './dialogStack';

interface DialogProps {
  /** The accessible name. */
  label: string;
  /** Left out for a dialog that only its own buttons can end. */
  onClose?: () => void;
  /** While busy, neither Escape nor a click beside the dialog closes it. */
  busy?: boolean;
  /** With "close-and-pass" the dialog below closes too. */
  onEscape?: 'close' | 'close-and-pass' | 'ignore';
  onClickBeside?: 'close' | 'ignore';
  /** Names the kind of dialog and, through its style, the layer. */
  backdropClassName?: string;
  className?: string;
  testId?: string;
  /** The element marked `data-autofocus` takes the focus, else the dialog itself. */
  children: ReactNode;
}

/** Every modal of the terminal. Not the native element: that would make the on-screen keyboard inert. */
export function Dialog({
  label,
  onClose,
  busy = false,
  onEscape = 'close',
  onClickBeside = 'close',
  backdropClassName = 'kasse-modal-backdrop',
  className = 'dialog',
  testId,
  children,
}: DialogProps) {
  const backdropRef = useRef<HTMLDivElement>(null);
  const boxRef = useRef<HTMLDivElement>(null);
  const wasPressedBeside = useRef(false);

  const handleEscape = useEffectEvent((event: KeyboardEvent) => {
    if (busy || !onClose || onEscape === 'ignore') return false;
    onClose();
    if (onEscape === 'close-and-pass') return true;
    event.preventDefault();
    return false;
  });

  useLayoutEffect(() => {
    const backdrop = backdropRef.current;
    const box = boxRef.current;
    if (!backdrop || !box) return;
    const opener = document.activeElement;
    const unregister = registerDialog({ backdrop, box, onEscape: handleEscape });
    if (isInTopDialog(box)) {
      const marked = box.querySelector<HTMLElement>('[data-autofocus]');
      // A dialog higher than the window opens at its top.
      if (marked) marked.focus();
      else box.focus({ preventScroll: true });
    }
    return () => {
      unregister();
      // Once the screen has been redrawn, and only if nothing else has asked for the focus meanwhile.
      queueMicrotask(() => {
        if (opener instanceof HTMLElement && document.activeElement === document.body) {
          opener.focus({ preventScroll: true });
        }
      });
    };
  }, []);

  return createPortal(
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape is the keyboard's way out
    <div
      ref={backdropRef}
      className={`dialog-backdrop ${backdropClassName}`}
      data-testid={testId}
      role="dialog"
      aria-modal
      aria-label={label}
      onPointerDown={(event) => {
        wasPressedBeside.current = event.target === event.currentTarget;
      }}
      onClick={(event) => {
        // A press that began elsewhere (a long press on a tile, a text selection) only happens to end here.
        const isBeside = event.target === event.currentTarget && (wasPressedBeside.current || event.detail === 0);
        if (isBeside && !busy && onClickBeside === 'close') onClose?.();
      }}
    >
      <div ref={boxRef} className={className} tabIndex={-1}>
        {children}
      </div>
    </div>,
    document.body,
  );
}

interface DialogHeadProps {
  title: ReactNode;
  subtitle?: ReactNode;
  /** Adds the "✕". */
  close?: { label: string; onClick: () => void; disabled?: boolean };
}

export function DialogHead({ title, subtitle, close }: DialogHeadProps) {
  return (
    <header className="dialog-head">
      <div>
        <h1>{title}</h1>
        {subtitle && <p>{subtitle}</p>}
      </div>
      {close && (
        <button
          type="button"
          className="icon-btn"
          aria-label={close.label}
          title={close.label}
          disabled={close.disabled}
          onClick={close.onClick}
        >
          ✕
        </button>
      )}
    </header>
  );
}

interface DialogFootProps {
  cancel: { label: string; onClick: () => void; disabled?: boolean };
  /** The dialog's own buttons; the last one takes the room that is left. */
  children?: ReactNode;
}

export function DialogFoot({ cancel, children }: DialogFootProps) {
  return (
    <footer className="dialog-foot">
      <button type="button" className="btn" disabled={cancel.disabled} onClick={() => cancel.onClick()}>
        {cancel.label}
      </button>
      {children}
    </footer>
  );
}
