/*
 * Declares the skill tree screen and the node it repeats in its list. The screen decides each
 * node's state from the number of skills bought and hands it over with the config record; the node
 * only turns these into sprites and colours.
 */
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecyclingList.h"
#include "frameworks/ui/UIButton/UIQDTab.h"
#include "hexgame/Config/MenuTables.h"
#include "hexgame/Menu/TabBarGlobalManager.h"
#include "hexgame/UI/CommonControls.h"

namespace Tarnholm {

// A node of the tree.
class UISkillTreeItem : public engine::Component {
  COMPONENT(UISkillTreeItem)
public:
  // Goes by the place in the order alone: Buyable is the one node after the last bought. It
  // doesn't say that the node is open, so Setup asks the tree as well.
  enum class SkillNodeState { Lock, Buyable, Unlock };
  void Setup(const ConfigSkillTreeUnlockRecord& record, SkillNodeState state);
  // Call it after Setup, which switches on the object that is animated here.
  void InitUnlock();  // it has just been bought

protected:
  void OnWake() override;

private:
  engine::Ref<PopupStaggerScaleDynamic> _stagger;  // of the screen
  engine::Ref<engine::Image> _icon, _node, _root, _rootEnd;
  const engine::Sprite* _spriteLock = nullptr;
  const engine::Sprite* _spriteBuy = nullptr;
  const engine::Sprite* _spriteUnlock = nullptr;
  const engine::Sprite* _spriteRoot = nullptr;
  const engine::Sprite* _spriteRootAsleep = nullptr;
  engine::Ref<engine::SceneObject> _glowBorder, _objNoti, _nodeProgressBar, _pathOff;
  engine::Ref<engine::Label> _txtNodeIndex;
  engine::Color _disabledColor{0.5f, 0.5f, 0.5f, 1};
};

// Skills that help in every battle, "SkillTree". They are bought one after the other.
class UISkillTreePopup : public TabScreen {
  COMPONENT(UISkillTreePopup)
public:
  void OnBtnBuy();

protected:
  void OnShowing() override;

private:
  void Refresh();
  void ShowNext();
  engine::RecyclingList::Row* OnGetItemByIndex(engine::RecyclingList& list, int index);

  engine::Ref<engine::RecyclingList> _skillGenerator;
  engine::Ref<PopupStaggerScaleDynamic> _popupStaggerScaleDynamic;
  // Of these two panels ShowNext shows one: why nothing can be bought, or the offer.
  engine::Ref<Orvo::Utils::QDToggle> _stgLock, _stgBuyable;
  engine::Ref<engine::Image> _icon, _imgLock;
  engine::Ref<engine::Label> _txtName, _txtOldStat, _txtNewStat, _txtCost, _txtLock;
  engine::Color _colorEnoughCost{1, 1, 1, 1}, _colorNotEnoughCost{1, 0.35f, 0.35f, 1};

  // Lives from a purchase until the bought node's row is built, which may be later than the
  // Refresh that follows.
  bool _isNewSkillUnlocked = false;
};

}  // namespace Tarnholm
