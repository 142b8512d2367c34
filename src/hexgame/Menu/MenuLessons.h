#pragma once

#include "engine/ui/Label.h"
#include "frameworks/ui/Tutorial/TutorialManager.h"

// What the highlighted buttons of the menu's lessons do: the thing itself, and then the next step.
namespace Tarnholm {

class MenuLesson : public engine::Component {
  COMPONENT(MenuLesson)
protected:
  void OnEnable() override;
  void Next();

private:
  virtual int Cost() const { return 0; }

  engine::Ref<Sorvani::Tutorial::TutorialStep> _tutorialStep;
  engine::Ref<engine::Label> _txtCost;  // of what is to be bought
};

class TutTapBattle : public MenuLesson {
  COMPONENT(TutTapBattle)
public:
  void OnBtnBattleClick();
};

class TutTroopTabMenu : public MenuLesson {
  COMPONENT(TutTroopTabMenu)
public:
  void OnBtnMenuClick();
};

class TutTroopTapItem : public MenuLesson {
  COMPONENT(TutTroopTapItem)
public:
  void OnBtnItemClick();

private:
  int Cost() const override;
};

class TutTroopTabAdventure : public MenuLesson {
  COMPONENT(TutTroopTabAdventure)
public:
  void OnBtnAdventureClick();
};

class TutSkillTreeTabMenu : public MenuLesson {
  COMPONENT(TutSkillTreeTabMenu)
public:
  void OnBtnMenuClick();
};

class TutSkillTreeTapItem : public MenuLesson {
  COMPONENT(TutSkillTreeTapItem)
public:
  void OnBtnItemClick();

private:
  int Cost() const override;
};

}  // namespace Tarnholm
