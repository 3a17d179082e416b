import './SignInPage.css';
import type { ReactNode } from 'react';

/** The ground of every screen before the suite: one centred card. */
export function SignInPage({ className = '', children }: { className?: string; children: ReactNode }) {
  return (
    <main className="pos-login">
      <div className={`pos-login-form ${className}`}>{children}</div>
    </main>
  );
}

/** An emoji where other sign-in screens have the login mark. */
export function SignInEmoji({ children }: { children: string }) {
  return (
    <span className="pos-login-emoji" aria-hidden="true">
      {children}
    </span>
  );
}

export function SignInError({ text }: { text?: string }) {
  if (!text) return null;
  return (
    <p className="alert" role="alert">
      {text}
    </p>
  );
}
