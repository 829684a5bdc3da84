/** The district in which a recommender works: its codes as they are sent, and its names. */
export interface Region {
  partnerJoiningProvince: string
  partnerJoiningCity: string
  partnerJoiningArea: string
  address: string
}

/** The picker opens at Bao'an in Shenzhen. While `address` is empty the user has yet to choose. */
export const startRegion = (address: string): Region => ({
  partnerJoiningProvince: '440000',
  partnerJoiningCity: '440300',
  partnerJoiningArea: '440306',
  address,
})
