// Graphics drivers are loaded and unloaded while tests run. The leak checker can tell what a driver keeps on
// purpose from a leak only while the driver is still there.
extern "C" int dlclose(void*) {
  return 0;
}
