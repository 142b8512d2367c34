#pragma once

#include "engine/tween/Tween.h"

namespace engine {

class CanvasGroup;
class Graphic;
class Image;
class Label;
class Renderer;

// Colour and alpha of the things that a tween or a screen fades, whatever they are.
Tween FadeTo(Graphic* graphic, float alpha, float seconds);
Tween FadeTo(CanvasGroup* group, float alpha, float seconds);
Tween FadeTo(Renderer* renderer, float alpha, float seconds);
Tween ColorTo(Graphic* graphic, Color color, float seconds);
Tween FillTo(Image* image, float amount, float seconds);
Tween RevealText(Label* label, float seconds);

}  // namespace engine
