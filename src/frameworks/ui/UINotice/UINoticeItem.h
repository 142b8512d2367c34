#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/ui/UINotice/NoticeInfo.h"

namespace Sorvani::UI {

// A small mark on a button or tab: something there needs attention. How it looks; which key it listens to is
// told by UINoticeItem.
class UINoticeBadge : public engine::Component {
  COMPONENT(UINoticeBadge)
public:
  // None hides it.
  virtual void Show(const NoticeInfo* info);

protected:
  engine::Ref<engine::Image> _imgIcon;
  engine::Ref<engine::Label> _txt;  // may be none
  const engine::Sprite* _sprGreen = nullptr;
  const engine::Sprite* _sprYellow = nullptr;
  const engine::Sprite* _sprRed = nullptr;
  bool _runInAwake = true;
};

template <class T>
class UINoticeManager;

// The badge of one key. It registers when it first becomes active.
template <class T>
class UINoticeItem : public UINoticeBadge {
public:
  T Trigger{};

  // Listens to another key from now on.
  void UpdateTrigger(T newTrigger) {
    if (IsSet(Trigger)) UINoticeManager<T>::Instance().RemoveUIItem(this);
    Trigger = std::move(newTrigger);
    if (IsSet(Trigger)) UINoticeManager<T>::Instance().AddUIItem(this);
  }

protected:
  void OnWake() override {
    if (_runInAwake && IsSet(Trigger)) UINoticeManager<T>::Instance().AddUIItem(this);
  }
  void OnDestroy() override {
    if (IsSet(Trigger)) UINoticeManager<T>::Instance().RemoveUIItem(this);
  }

private:
  static bool IsSet(const T& trigger) {
    if constexpr (std::is_same_v<T, std::string>) return !trigger.empty();
    return true;
  }
};

}  // namespace Sorvani::UI
