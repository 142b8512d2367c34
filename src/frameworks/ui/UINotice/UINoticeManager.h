#pragma once

#include <algorithm>
#include <map>

#include "frameworks/core/Utils/Singleton.h"
#include "frameworks/ui/UINotice/UINoticeItem.h"

namespace Sorvani::UI {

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
    // A badge that becomes active may wake others, which join the list.
    Badges badges = list->second;
    for (const auto& badge : badges) {
      if (badge) badge->Show(&info);
    }
  }

  std::map<T, Badges> _dctUIItems;
  std::map<T, NoticeInfo> _dctInfo;
};

}  // namespace Sorvani::UI
