export const mcloudSpaceEvent = { CLOUD_SPACE_ALL_DATA: 'CLOUD_SPACE_ALL_DATA' } as const;
