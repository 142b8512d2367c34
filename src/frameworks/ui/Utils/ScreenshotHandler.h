#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/Camera.h"

namespace Orvo::UI {

// Takes a picture of what a camera sees.
class ScreenshotHandler : public engine::Component {
  COMPONENT(ScreenshotHandler)
public:
  engine::Callback<void(const engine::Bitmap&)> Callback;

  // Of the next frame.
  void TakeScreenshot(int width, int height);

private:
  engine::Routine AfterRendering();

  engine::Ref<engine::Camera> _cam;
  std::string _fileSave;  // "/name.png" in the data folder; empty: no file
  bool _takeScreenshotOnNextFrame = false;
};

}  // namespace Orvo::UI
