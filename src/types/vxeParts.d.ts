// The kit ships these entry points without declarations of their own.
declare module 'vxe-pc-ui/es/tooltip' {
  import part from 'vxe-pc-ui/types/components/tooltip'
  export default part
}
declare module 'vxe-pc-ui/es/loading' {
  import part from 'vxe-pc-ui/types/components/loading'
  export default part
}
declare module 'vxe-pc-ui/es/icon' {
  import part from 'vxe-pc-ui/types/components/icon'
  export default part
}
declare module 'vxe-pc-ui/es/button' {
  import part from 'vxe-pc-ui/types/components/button'
  export default part
}
declare module 'vxe-pc-ui/es/checkbox' {
  import part from 'vxe-pc-ui/types/components/checkbox'
  export default part
}
