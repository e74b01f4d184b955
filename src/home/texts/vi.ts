export const vi = {
  'home.noRooms': 'Your home is still empty',
};
