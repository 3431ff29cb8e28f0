/*
 * Contains drawing errors in two steps. First getDerivedStateFromError marks the failure, which
 * takes the broken children out of the page; then componentDidCatch logs the error, tells the
 * owner and stores the details that the fallback needs.
 */
import { Logger } from '@corvantile/corv-shared/common/utils/logger';
import { Component, type ComponentType, type ErrorInfo, type ReactNode, useEffect } from 'react';

export interface FallbackProps {
  error: Error;
  errorInfo: ErrorInfo;
}

interface Props {
  children?: ReactNode;
  /**
   * Without one the broken widget simply disappears.
   */
  FallbackFC?: ComponentType<FallbackProps>;
  onError?(error: Error, errorInfo: ErrorInfo): void;
}

/**
 * hasFailed is set before caught. In between, the boundary draws nothing, as the fallback can't do
 * without the error.
 */
interface State {
  hasFailed?: boolean;
  caught?: FallbackProps;
}

/** Keeps a drawing error to its children. It shows the fallback from then on, until it is mounted anew. */
export class WidgetErrorBoundary extends Component<Props, State> {
  override state: State = {};

  static getDerivedStateFromError(): State {
    return { hasFailed: true };
  }

  override componentDidCatch(thrown: unknown, errorInfo: ErrorInfo): void {
    // Any value can be thrown: a thrown 'x' becomes an Error with the message 'x', so onError and
    // the fallback can count on message and stack.
    const error = thrown instanceof Error ? thrown : new Error(String(thrown));
    Logger.error(error, errorInfo);
    this.props.onError?.(error, errorInfo);
    this.setState({ caught: { error, errorInfo } });
  }

  override render(): ReactNode {
    const { children, FallbackFC = WidgetErrorFallback } = this.props;
    const { hasFailed, caught } = this.state;
    return hasFailed ? caught && <FallbackFC {...caught} /> : children;
  }
}

/** The player sees nothing of a broken widget. */
export function WidgetErrorFallback({ error, errorInfo: { componentStack } }: FallbackProps): null {
  // In an effect, so it logs once the fallback is mounted and again only for another error or
  // component stack.
  useEffect(() => {
    Logger.error('Widget error', { error: error.message, stack: error.stack, componentStack });
  }, [error, componentStack]);
  return null;
}
