/*
 * Gives the camera a render target, reads it at the end of the frame and hands the picture to a
 * PNG file and a callback, where these are set.
 */
#include "frameworks/ui/Utils/ScreenshotHandler.h"

#include "engine/data/Assets.h"
#include "engine/graphics/RenderTarget.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(ScreenshotHandler) {
  FIELDS(_cam, _fileSave);
}

void ScreenshotHandler::TakeScreenshot(int width, int height) {
  if (!_cam) return;
  _cam->SetTarget(std::make_shared<RenderTarget>(width, height));
  // A second call before the end of the frame only replaces the target: one routine runs, and the
  // last size counts.
  if (!std::exchange(_takeScreenshotOnNextFrame, true)) StartRoutine(AfterRendering());
}

Routine ScreenshotHandler::AfterRendering() {
  co_await EndOfFrame();
  _takeScreenshotOnNextFrame = false;
  if (!_cam || !_cam->Target()) co_return;
  Bitmap picture = _cam->Target()->Read();
  _cam->SetTarget(nullptr);
  if (!_fileSave.empty()) picture.SavePng(Assets::DataFolder() + _fileSave);
  if (Callback) Callback(picture);
}

}  // namespace Orvo::UI
