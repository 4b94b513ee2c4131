export * from './barcode-scanner.service';
export * from './haptics.service';
export * from './network-status.service';
export * from './phone-app.service';
export * from './position.service';
export * from './splash-screen.service';
export * from './status-bar.service';
export * from './system-browser.service';
