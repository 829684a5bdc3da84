// Android's web view 87 and iOS 14 are still in wide use; this is the one feature we use that they lack.
function at<T>(this: ArrayLike<T>, index: number) {
  return this[index < 0 ? this.length + index : index]
}
for (const kind of [Array, String]) {
  if (!('at' in kind.prototype))
    Object.defineProperty(kind.prototype, 'at', { value: at, writable: true, configurable: true })
}
