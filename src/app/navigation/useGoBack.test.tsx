import { NavigationContainer, StackActions } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react-native';
import { navigationRef } from './RootNavigator';
import { useGoBack } from './useGoBack';

const Stack = createNativeStackNavigator();
const Page = () => null;
let goBack = () => {};
function Editor({ route }: { route: { params?: object } }) {
  goBack = useGoBack((route.params as { count: number }).count);
  return null;
}

test.each([
  { count: 1, left: ['home', 'list', 'notice'] },
  { count: 2, left: ['home', 'notice'] },
])(
  '$count saved screens close below the page of a notification, and only once',
  async (expected) => {
    const { count, left } = expected;
    render(
      <NavigationContainer ref={navigationRef}>
        <Stack.Navigator>
          {['home', 'list', 'notice'].map((name) => (
            <Stack.Screen key={name} name={name} component={Page} />
          ))}
          <Stack.Screen name="editor" component={Editor} initialParams={{ count }} />
        </Stack.Navigator>
      </NavigationContainer>,
    );
    for (const name of ['list', 'editor', 'notice'])
      await act(async () => navigationRef.dispatch(StackActions.push(name)));
    for (const _ of ['late reply', 'second late reply']) {
      await act(async () => goBack());
      expect(navigationRef.getRootState()?.routes.map(({ name }) => name)).toEqual(left);
    }
  },
);
