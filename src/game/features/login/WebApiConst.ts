/** Paths of the account service. */
export const mwebApiConst = {
  HTTP_API: {
    LOGIN: '/user/login',
    REGISTER: '/user/register',
    GET_SERVER_LIST: '/user/server_list',
    NOTICE: '/user/sys_notice',
    CLIENT_VERSION: '/user/client_version',
  },
} as const;
