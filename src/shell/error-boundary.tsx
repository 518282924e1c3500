import { Component, type ErrorInfo, type PropsWithChildren } from 'react';

import { CrashScreen } from './crash-screen';

type FatalHandler = ReturnType<typeof ErrorUtils.getGlobalHandler>;

/** Shows the crash screen for errors of drawing and for those that would end the app. */
export class ErrorBoundary extends Component<PropsWithChildren, { error: unknown }> {
  override state = { error: null };
  private former: FatalHandler | undefined;

  static getDerivedStateFromError(error: unknown) {
    return { error: error ?? new Error('Unknown') };
  }

  override componentDidMount() {
    if (typeof ErrorUtils === 'undefined') return; // Browsers have no such handler, and no error ends the page.
    const former = ErrorUtils.getGlobalHandler();
    this.former = former;
    ErrorUtils.setGlobalHandler((error, isFatal) => {
      if (!isFatal) return former(error, isFatal);
      console.error('[ErrorBoundary:global]', error);
      this.setState(ErrorBoundary.getDerivedStateFromError(error));
    });
  }

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    console.error('[ErrorBoundary]', error, componentStack);
  }

  override componentWillUnmount() {
    if (this.former) ErrorUtils.setGlobalHandler(this.former);
  }

  override render() {
    // Nothing of the broken tree survives: the retry starts everything inside afresh.
    if (this.state.error === null) return this.props.children;
    return <CrashScreen onRetry={() => this.setState({ error: null })} />;
  }
}
