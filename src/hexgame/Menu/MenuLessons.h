#pragma once

#include "frameworks/ui/Tutorial/Basic/TutorialStep.h"

// What the highlighted buttons of the menu's lessons do: the thing itself, and then the next step.
namespace Tarnholm {

class MenuLesson : public engine::Component {
  COMPONENT(MenuLesson)
protected:
  void Next();

private:
  engine::Ref<Sorvani::Tutorial::TutorialStep> _tutorialStep;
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
};

}  // namespace Tarnholm
