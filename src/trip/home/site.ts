/**
 * The rental side's web site, which learns from its address who has come. That holds the rider's token, and is for
 * encrypted ways only, or for the services on this machine.
 */
export function siteAddress(host: string, record: unknown, own: string) {
  const site = `${host}/h5/#/`
  const isSafe = host.startsWith('https://') || host.startsWith(`${own}/`)
  return record && isSafe ? `${site}?user=${encodeURIComponent(JSON.stringify(record))}` : site
}
