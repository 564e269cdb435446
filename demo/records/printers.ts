/** The computer in the shop on which the desktop print program runs, with its printers. */
export const desktop = {
  clientid: 'desktop-front',
  computername: '门市前台电脑',
  printers: ['HP LaserJet M126', '佳博 GP-80 小票机'],
}
