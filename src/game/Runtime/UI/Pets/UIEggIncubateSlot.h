/*
 * A nest's view: the owner gives it an index, binds one of three states and listens to Clicked,
 * while the nest itself holds no game data beyond the look it last showed.
 */
#pragma once

#include "game/Runtime/UI/Pets/UIEggItem.h"
#include "game/Runtime/UI/Pets/UIEggWobbleEffect.h"
#include "game/Runtime/UI/Rewards/UITextCost.h"

namespace Quillora::UI {

// One of the nests in which eggs are hatched.
class UIEggIncubateSlot : public engine::Component {
  COMPONENT(UIEggIncubateSlot)
public:
  static constexpr engine::Color ReadyTimeColor{110 / 255.0f, 221 / 255.0f, 110 / 255.0f, 1};

  // Sent for locked and empty nests too, so the listener has to find out what the tap means.
  engine::Event<int> Clicked;  // its index

  void SetSlotIndex(int slotIndex) { _slotIndex = slotIndex; }
  void BindLocked(int unlockCost, int64_t gemBalance);
  void BindEmpty();
  void BindEgg(const EggData& egg, const std::string& label, const std::string& time, bool isReady);
  void SetNotiVisible(bool isVisible);

protected:
  void OnWake() override;

private:
  // Keep the order: Show takes a step to a later value as progress worth a punch. Unknown means
  // not bound yet.
  enum class Look { Unknown, Locked, Empty, Incubating };
  void Show(Look look, const std::optional<EggData>& egg, const std::string& label);
  void SetTime(const std::string& time, bool isReady);
  void OnSlotClick();
  void OnEggClick();

  engine::Ref<engine::Button> _button;  // none: its own
  // Below 0 no tap is reported.
  int _slotIndex = -1;
  engine::Ref<UIEggItem> _eggItem;
  engine::Ref<engine::Image> _imgEggIcon;
  engine::Ref<UIEggWobbleEffect> _readyWobble;
  engine::Ref<engine::Label> _txtTime;
  engine::Ref<engine::SceneObject> _objLocked, _objUnlock, _objEmpty, _objNoti, _objIncubating, _objReady;
  engine::Ref<UITextCost> _txtUnlockCost;

  Look _look = Look::Unknown;
};

}  // namespace Quillora::UI
