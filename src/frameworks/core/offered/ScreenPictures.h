#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"
#include "engine/graphics/Bitmap.h"
#include "engine/time/Routine.h"

namespace Orvo::QDUtils {

// Pictures of the screen, on the disk and on the net. The routines are for StartRoutine.

using PictureCallback = engine::Callback<void(const engine::Bitmap*)>;  // none if it failed

// As <the user's data folder>/<filename>.png.
void SaveToFile(const engine::Bitmap& tex, const std::string& filename);

// `rect` is in pixels from the lower left. Taken a second later, when that frame has been drawn.
engine::Routine TakeScreenShotToTexture(engine::Rect rect, PictureCallback callback);
// Answers whether the server has taken it.
engine::Routine TakeScreenShotAndUpload(engine::Rect rect, std::string name, std::string serverUrl,
                                        engine::Callback<void(bool)> callback);
engine::Routine UploadToServer(engine::Bitmap texture, std::string name, std::string serverUrl,
                               engine::Callback<void(bool)> callback = {});

// Tries 9 times to reach the server.
engine::Routine LoadImageWWW(std::string url, PictureCallback callback);

}  // namespace Orvo::QDUtils
