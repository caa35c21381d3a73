/** Of the videos in the park, as the host counts them. */
export const ParkVideo = { manure: 502, seeds: 503, building: 504, study: 501, mine: 701 } as const;
