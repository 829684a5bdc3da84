/**
 * The address of the rental side's web site, with the sign-in record of the rider. That has his token, so it is only
 * added for HTTPS and for the local services.
 */
export function siteAddress(host: string, record: unknown, own: string) {
  const site = `${host}/h5/#/`
  const isSafe = host.startsWith('https://') || host.startsWith(`${own}/`)
  return record && isSafe ? `${site}?user=${encodeURIComponent(JSON.stringify(record))}` : site
}
