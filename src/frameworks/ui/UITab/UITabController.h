#pragma once

#include "frameworks/ui/UITab/QDToggle.h"
#include "frameworks/ui/UITab/UIQDTab.h"

namespace Sorvani::UI {

// Ties tabs to their contents, and names the shown one by a member of T: the one whose number is its index.
// Derive a component from it for the T you need, and describe _tabs and _qdTglTabContents there.
template <class T>
class UITabController : public engine::Component {
public:
  engine::Event<T> OnTabShow;

  T CurTab() const { return _curTab; }
  void ShowTab(int tabIndex) {
    _tabs.at(static_cast<size_t>(tabIndex))->OnBaseClick();
    ShowTabContent(tabIndex);
  }
  void ShowTabContent(int tabIndex) {
    _curTab = static_cast<T>(tabIndex);
    _qdTglTabContents.at(static_cast<size_t>(tabIndex))->Show();
    OnTabShow(_curTab);
  }

protected:
  std::vector<engine::Ref<Orvo::UI::UIQDTab>> _tabs;
  std::vector<engine::Ref<Orvo::Utils::QDToggle>> _qdTglTabContents;

private:
  T _curTab{};
};

}  // namespace Sorvani::UI
