export { default as ChannelField } from './ChannelField.vue'
export { channelTree, type ChannelNode } from './channelTree'
