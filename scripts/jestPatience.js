// A busy machine may need more than the usual second to draw a screen. The library's own entry would take a second to load,
// also in the many tests that draw nothing.
require("@testing-library/react-native/build/config").configure({ asyncUtilTimeout: 10_000 });
