/** The installation's settings, as `settings.json` gives them to the page. */
export interface Settings {
  /** Shared with the services; signs the body of every POST. */
  signingText: string
  storeApiBaseUrl: string
  erpApiBaseUrl: string
  crmApiBaseUrl: string
  groupOrderBaseUrl: string
  openPlatformBaseUrl: string
  uploadBaseUrl: string
  marketUploadBaseUrl: string
  /** Added by the host: for a base address under the page's origin, the origin at which that service alone answers. */
  lanes: Record<string, string>
  /** Reads an article at another site. */
  articleFetchUrl: string
  /** Takes the pictures and files of the full rich-text editor. */
  editorUploadUrl: string
  /** The cloud storage that takes the showcases' pictures and films, and its address for a single film. */
  showcaseStorageUrl: string
  showcaseMediaUrl: string
  /** Takes the banners of the training area. */
  trainingUploadUrl: string
  /** Foot of the sign-in. */
  legalNotice: string
  registrationNumber: string
  /** What someone who signs up agrees to; plain text. */
  serviceAgreement: string
  /** Sign-in by QR code: the services' pages, and the operator's page to which they send the browser back. */
  weChatQrPage: string
  weChatAppId: string
  dingTalkQrPage: string
  dingTalkAppId: string
  qrRedirectPage: string
  /** Sign-in of the web client that gets new features first; some accounts have moved there. */
  earlyAccessPage: string
  /** Shown for staff without a picture of their own. */
  defaultAvatar: string
  /** The operator's storage of sample pictures, on one of which a store tries its watermark. */
  samplePictureHost: string
  /** The picture of the system's own case, from which a store can begin a scheme template. */
  schemeSamplePicture: string
  /** The site on which customers take part in marketing activities; the host names the demo's where none is given. */
  marketSiteBaseUrl: string
  /** The page on which whoever scans a channel's code leaves their number, up to the channel's id. Phones have to reach it. */
  channelEntryPage: string
  /** Page of the outside service that collects feedback. */
  feedbackPage: string
  /** The maker's web site, which keeps the templates of imports. */
  webSite: string
  /** The spreadsheet in which a store lists leads for its marketing activities. */
  leadTemplate: string
  /** Script by which the local print service gives itself to the page, and the service's installer. */
  printServiceScript: string
  printServiceInstaller: string
  /** The operator's storage of the activities' logos, and the host that lets pictures of staff be drawn on posters. */
  activityLogoHost: string
  posterAvatarHost: string
  /** The chat service through which staff write to the operator's customer service, and how it knows the installation. */
  staffChatScript: string
  staffChatSocket: string
  staffChatApi: string
  staffChatKey: string
  staffChatHost: string
  /** That of the operator's agents. Only the operator's installation has their account's token. */
  agentChatScript: string
  agentChatKey: string
  agentChatToken: string
  operatorCompany: string
  /** How customers of the stores' mini-programs reach whoever manages these. */
  platformContact: { email: string; phone: string; qq: string; weixin: string }
  /** The AMap web map service: its loader script and the key it knows the installation by. */
  amapLoader: string
  amapKey: string
  /** Where maps begin, as longitude and latitude, and the city that a place search prefers. */
  amapCentre: [lng: number, lat: number]
  amapCity: string
  /** Another map's page, on which the operator picks the coordinates that offline courses are held at. */
  coordinatePickerPage: string
}

/** By default every service answers under a fixed path of the page's own origin; whoever serves the page forwards it. */
export const defaultSettings: Settings = {
  signingText: '',
  storeApiBaseUrl: '/storeApi/',
  erpApiBaseUrl: '/erpApi/',
  crmApiBaseUrl: '/crmApi/',
  groupOrderBaseUrl: '/groupOrderSystem/',
  openPlatformBaseUrl: '/kestrow_open_platform/',
  uploadBaseUrl: '/uploadFile/',
  marketUploadBaseUrl: '/market_c_new/',
  lanes: {},
  articleFetchUrl: '/api-sorvane-studio/article/reprintedArticles',
  editorUploadUrl: '/kestrow_open_platform/sorvane/file/upload',
  showcaseStorageUrl: '/uploadFile/cloudStorage',
  showcaseMediaUrl: '/uploadFile/cloudStorage',
  trainingUploadUrl: '/kestrow_open_platform/university-manager/banner/img/1',
  legalNotice: '',
  registrationNumber: '',
  serviceAgreement: '',
  weChatQrPage: '',
  weChatAppId: '',
  dingTalkQrPage: '',
  dingTalkAppId: '',
  qrRedirectPage: '',
  earlyAccessPage: '',
  defaultAvatar: 'avatar.svg',
  samplePictureHost: '',
  schemeSamplePicture: '',
  marketSiteBaseUrl: '',
  channelEntryPage: '',
  feedbackPage: '',
  webSite: '',
  leadTemplate: '',
  printServiceScript: '',
  printServiceInstaller: '',
  activityLogoHost: '',
  posterAvatarHost: '',
  staffChatScript: '',
  staffChatSocket: '',
  staffChatApi: '',
  staffChatKey: '',
  staffChatHost: '',
  agentChatScript: '',
  agentChatKey: '',
  agentChatToken: '',
  operatorCompany: '',
  platformContact: { email: '', phone: '', qq: '', weixin: '' },
  amapLoader: 'https://webapi.amap.com/maps',
  amapKey: '',
  amapCentre: [113.658097, 34.745795],
  amapCity: '郑州',
  coordinatePickerPage: 'https://api.map.baidu.com/lbsapi/getpoint/index.html',
}

/** Filled once at start, before anything reads it. */
export const settings: Settings = { ...defaultSettings }

export async function loadSettings() {
  const reply = await fetch('settings.json')
  if (!reply.ok) throw new Error(`settings.json: HTTP ${reply.status}`)
  Object.assign(settings, await reply.json())
}
