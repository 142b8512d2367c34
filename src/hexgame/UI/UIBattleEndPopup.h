#pragma once

#include <map>
#include <string>
#include <vector>

#include "frameworks/ui/UIPopup/UIPopup.h"
#include "hexgame/Battle/DefeatLessons.h"
#include "hexgame/PlayerData/TholmUtils.h"
#include "hexgame/UI/UIGamePlayPopup.h"

// The ways out of a battle.

namespace engine {
class Image;
}
namespace Sorvani::Utils {
class ListItemGenerator;
}

namespace Tarnholm {

class PopupStaggerScaleDynamic;

// The end of a battle: what the player got, and the way back to the menu.
class UIBattleEndPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIBattleEndPopup)
public:
  struct Param {
    int Stage = 0;
    int RogueliteLevel = 0;
    std::vector<TholmItemInfo> Rewards;  // what was paid
    bool EndsStreak = false;
    int Streak = 0;  // the step that this win has reached; 0: it didn't count
    bool HaveGatesCrumbled = false;
    DefeatAdvice Lesson;
    bool HasFollowedLast = false;       // the lesson of his last defeat there
    TroopId Untrained = TroopId::None;  // a troop of his that is far behind the others
    std::string Victor;                 // the kind of enemy that has harmed him most
  };

  void OnCloseClick() override;
  bool OnBackClick() override;

protected:
  void OnShowing() override;

private:
  void SetupReward();

  engine::Ref<Sorvani::Utils::ListItemGenerator> _lstItemGen;
  engine::Ref<PopupStaggerScaleDynamic> _popupStaggerScaleDynamic;
  std::string _sound;
};

// The end of a battle that was won.
class UIWinPopup : public UIBattleEndPopup {
  COMPONENT(UIWinPopup)
protected:
  void OnShowing() override;

private:
  static std::string GetStreakText(int streak);
  void ShowNextNews(int stage);

  engine::Ref<engine::Label> _txtWhy;
  std::string _gatesFell, _gatesCrumbled;       // what it says
  engine::Ref<engine::SceneObject> _objAllWon;  // after the last stage
  engine::Ref<engine::Label> _txtStreak;        // the part of the coins that the winning streak has brought
  engine::Ref<engine::SceneObject> _next;       // what waits for the player on the way
  engine::Ref<engine::Image> _imgNext;
  engine::Ref<engine::Label> _txtNext;
};

// The end of a battle that was lost.
class UILosePopup : public UIBattleEndPopup {
  COMPONENT(UILosePopup)
public:
  void OnReplayClick();  // the same stage once more, at once

protected:
  void OnShowing() override;

private:
  std::string GetLessonText(const Param& param) const;
  std::string GetNews(const Param& param) const;
  void ShowVictor(const std::string& id);
  std::string LeaveOutWhoIsNotThere(const std::string& text) const;
  std::string FindUseForCoins() const;

  engine::Ref<engine::Label> _txtNews;  // of his wins in a row, or of what he did better
  std::string _streakIsOver, _streakWaits, _better;
  engine::Ref<engine::SceneObject> _objNoCoins;  // for a player who left before the horde came
  engine::Ref<engine::Label> _txtHint;           // what would have helped on that board
  std::map<DefeatLesson, std::string> _lessons;
  std::map<std::string, std::vector<BuildingId>> _helpers;  // what a word in a description stands for
  engine::Ref<engine::SceneObject> _victor;  // who has beaten him, and what helps against that one
  engine::Ref<engine::Image> _imgVictor;
  engine::Ref<engine::Label> _txtVictor, _txtHelp;
  engine::Ref<engine::SceneObject> _coins;  // his coins, and what they can buy
  engine::Ref<engine::Label> _txtCoins;
  std::string _troopsHint, _skillHint, _coinsHint;
};

// Sound on and off, and the way out of a battle, which stands still meanwhile.
class UIBattleSettingPopup : public Orvo::UI::UIPopup {
  COMPONENT(UIBattleSettingPopup)
public:
  struct Param {
    engine::Ref<UIGamePlayPopup> GamePlayPopup;  // closed when the player leaves
    bool IsOpenedByBackKey = false;              // pressed once more it leaves the game
  };

  void OnBtnHomeClick();
  bool OnBackClick() override;

protected:
  void OnShowing() override;
  void OnHidden() override;

private:
  void GiveUp();

  engine::Ref<engine::SceneObject> _objStreak;  // what giving up costs
};

}  // namespace Tarnholm
