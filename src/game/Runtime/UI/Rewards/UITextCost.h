#pragma once

#include <vector>

#include "engine/ui/Label.h"

namespace Quillora {

// A price, in one colour while the player can pay it and in another while he can't.
class UITextCost : public engine::Component {
  COMPONENT(UITextCost)
public:
  void Setup(double cost, double balance);

private:
  engine::Ref<engine::Label> _txtCost;
  std::vector<engine::Color> _lstColors;  // can pay, can't
  bool _isShowBalance = false;            // "150/200"
};

}  // namespace Quillora
