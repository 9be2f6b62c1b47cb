/** Which plugins the phone projects get. */
import { readFileSync } from 'node:fs';

const ANALYTICS = '@capacitor-firebase/analytics';
const REPORTING = [ANALYTICS, '@capacitor-firebase/crashlytics', '@capacitor-firebase/performance'];

const { dependencies, devDependencies } = JSON.parse(readFileSync('package.json', 'utf8'));
/** Capacitor passes over those that are no plugins. */
const packages = Object.keys({ ...dependencies, ...devDependencies });

export function pluginsFor(sendsReports) {
  return packages.filter((name) => sendsReports || !REPORTING.includes(name));
}

/** How Swift's package manager takes the plugins. */
export function swiftPackages(sendsReports) {
  // The Firebase plugins' folders have the names of Firebase packages, which Swift can't tell apart without links.
  const linked = packages.filter((name) => name.startsWith('@capacitor-firebase/'));
  return {
    packageOptions: Object.fromEntries(linked.map((name) => [name, { symlink: true }])),
    // The first Swift version with traits; this one leaves out the advertising id.
    ...(sendsReports && {
      swiftToolsVersion: '6.1',
      packageTraits: { [ANALYTICS]: ['AnalyticsWithoutAdIdSupport'] },
    }),
  };
}
