export const lo = {
  'home.noRooms': 'Your home is still empty',
};
