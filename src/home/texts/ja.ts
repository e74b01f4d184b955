export const ja = {
  'home.noRooms': 'Your home is still empty',
};
