/** The district in which a recommender works: its codes as they are sent, and its names. */
export interface Region {
  partnerJoiningProvince: string
  partnerJoiningCity: string
  partnerJoiningArea: string
  address: string
}

/** The picker opens at Bao'an in Shenzhen. Without its names the region has yet to be chosen. */
export const startRegion = (address: string): Region => ({
  partnerJoiningProvince: '440000',
  partnerJoiningCity: '440300',
  partnerJoiningArea: '440306',
  address,
})
