import { Component, type ReactNode } from 'react';

import { reportUserFacingFailure } from '../telemetry/failureReport';

interface DispensableProps {
  /** What is inside, for the report. */
  name: string;
  children: ReactNode;
  onFailure: () => void;
}

/** Holds a part that the user can do without: when it cannot be drawn, it goes, and the app goes on. */
export class Dispensable extends Component<DispensableProps, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(error: unknown) {
    const fingerprint = ['{{ default }}']; // by where it broke
    reportUserFacingFailure({ area: 'screen', op: this.props.name, cause: 'drawing', error, fingerprint });
    this.props.onFailure();
  }

  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}
