import { Component, type ErrorInfo, type ReactNode } from 'react';
import { CrashScreen } from './CrashScreen';

interface BoundaryState {
  hasCrashed: boolean;
  failure?: unknown;
  componentStack?: string | null;
}

/** Shows its content until any of it fails to draw, and from then on the crash screen. Only a reload leads back. */
export class ErrorBoundary extends Component<{ children: ReactNode }, BoundaryState> {
  state: BoundaryState = { hasCrashed: false };

  static getDerivedStateFromError(failure: unknown): BoundaryState {
    return { hasCrashed: true, failure };
  }

  componentDidCatch(failure: unknown, { componentStack }: ErrorInfo): void {
    console.error('[ErrorBoundary]', failure, componentStack);
    this.setState({ componentStack });
  }

  render(): ReactNode {
    const { hasCrashed, failure, componentStack } = this.state;
    return hasCrashed ? <CrashScreen failure={failure} componentStack={componentStack} /> : this.props.children;
  }
}
