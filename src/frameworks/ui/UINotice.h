#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "engine/describe/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frameworks/core/Utils/Singleton.h"

// Badges on buttons and tabs where something needs attention.

namespace Sorvani::UI {

enum class NoticeStatus { None, Green, Yellow, Red };

// What the badges of one key show.
struct NoticeInfo {
  NoticeStatus Status = NoticeStatus::None;  // None hides them
  int Number = 0;
  std::vector<std::string> Source;  // what AddInfo has counted
};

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

// Keeps the state of every notice key and draws it on the badges that are on screen:
//
//   UINoticeManager<std::string>::Instance().UpdateInfo("EquipPetNotice", NoticeStatus::Red, 0);
//
// The states outlive scenes: a badge that comes later shows them at once.
template <class T>
class UINoticeManager : public Orvo::Singleton<UINoticeManager<T>> {
public:
  void UpdateInfo(const T& trigger, NoticeStatus status, int number) {
    NoticeInfo* info = Find(trigger);
    if (info && info->Status == status && info->Number == number) return;
    if (!info) info = &_dctInfo[trigger];
    info->Status = status;
    info->Number = number;
    Push(trigger, *info);
  }

  // Counts sources: the number is that of the different ones. A source that is known already, or unknown when
  // it is taken away, only changes what later badges show.
  void AddInfo(const T& trigger, NoticeStatus status, const std::string& source) {
    NoticeInfo& info = _dctInfo[trigger];
    info.Status = status;
    if (std::find(info.Source.begin(), info.Source.end(), source) != info.Source.end()) return;
    info.Source.push_back(source);
    info.Number = static_cast<int>(info.Source.size());
    Push(trigger, info);
  }
  void RemoveInfo(const T& trigger, NoticeStatus status, const std::string& source) {
    NoticeInfo* info = Find(trigger);
    if (!info) return;
    info->Status = status;
    auto found = std::find(info->Source.begin(), info->Source.end(), source);
    if (found == info->Source.end()) return;
    info->Source.erase(found);
    info->Number = static_cast<int>(info->Source.size());
    Push(trigger, *info);
  }

  // None for a key that was never set.
  const NoticeInfo* GetNotice(const T& trigger) { return Find(trigger); }

  void AddUIItem(UINoticeItem<T>* item) {
    _dctUIItems[item->Trigger].emplace_back(item);
    item->Show(Find(item->Trigger));
  }
  void RemoveUIItem(UINoticeItem<T>* item) {
    auto list = _dctUIItems.find(item->Trigger);
    if (list == _dctUIItems.end()) return;
    auto found = std::find(list->second.begin(), list->second.end(), item);
    if (found != list->second.end()) list->second.erase(found);
    item->Owner()->SetActive(false);
  }

private:
  using Badges = std::vector<engine::Ref<UINoticeItem<T>>>;

  NoticeInfo* Find(const T& trigger) {
    auto found = _dctInfo.find(trigger);
    return found == _dctInfo.end() ? nullptr : &found->second;
  }
  void Push(const T& trigger, const NoticeInfo& info) {
    auto list = _dctUIItems.find(trigger);
    if (list == _dctUIItems.end()) return;
    std::erase_if(list->second, [](const auto& item) { return !item; });
    // A copy, since a badge that becomes active may wake others, which join the list.
    Badges badges = list->second;
    for (const auto& badge : badges) {
      if (badge) badge->Show(&info);
    }
  }

  std::map<T, Badges> _dctUIItems;
  std::map<T, NoticeInfo> _dctInfo;
};

// A badge for a key that is a text.
class UINoticeItemString : public UINoticeItem<std::string> {
  COMPONENT(UINoticeItemString)
};

}  // namespace Sorvani::UI
