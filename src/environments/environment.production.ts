import { commonEnvironment } from './environment.common';
import { Environment } from './environment.model';

export const environment: Environment = { ...commonEnvironment, production: true };
