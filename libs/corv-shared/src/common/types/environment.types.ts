export enum Platform {
  OW_ELECTRON = 'OwElectron',
  OVERWOLF = 'Overwolf',
  WEB = 'WebApp',
}

/** How the clients name themselves towards the backend. */
export enum CorvClientPlatform {
  OW_ELECTRON = 'corvantile-desktop-ow-electron',
  OVERWOLF = 'corvantile-desktop-ow',
  WEB = 'corvantile-web',
}
