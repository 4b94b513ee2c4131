export * from './lib/data/models/SocialAccount.model';
export * from './lib/data/models/SocialAuth.model';
export * from './lib/data/models/SocialToken.model';
export * from './lib/models';
