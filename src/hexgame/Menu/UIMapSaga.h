#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "hexgame/Config/StageTables.h"
#include "hexgame/UI/UIRewardPopup.h"

namespace Sorvani::Utils {
class ListItemGenerator;
}

namespace Tarnholm {

class UIMapSaga;

// A stage on the map: whether it is won, the next one, or still to come.
class UIStageNode : public engine::Component {
  COMPONENT(UIStageNode)
public:
  int Stage() const { return _stage; }
  void Setup(const ConfigStageRecord& record, bool isLastNode);
  void ShowNews(const std::string& id);  // the id of what is new there; empty: nothing
  void OnClick();

private:
  void ShowNode(const engine::Sprite* sprite, bool dotsLit);

  std::vector<engine::Ref<engine::Image>> _lstDot;  // the way that leads here
  engine::Ref<engine::Image> _imgNode;
  engine::Ref<engine::Label> _tmpStageNum;
  const engine::Sprite* _spritePassedOpen = nullptr;
  const engine::Sprite* _spritePassedLocked = nullptr;
  const engine::Sprite* _spriteCurrent = nullptr;
  const engine::Sprite* _spriteLocked = nullptr;
  const engine::Sprite* _spriteDotOn = nullptr;
  const engine::Sprite* _spriteDotOff = nullptr;
  engine::Ref<engine::SceneObject> _ezTag, _hardTag, _lastNodeFx, _currentStageFX, _firstReward, _flag;
  engine::Ref<UITholmItem> _iconReward;
  engine::Ref<engine::SceneObject> _news;
  engine::Ref<engine::Image> _imgNews;

  int _stage = 0;
};

// An island with its ten stages. It is grey until the player gets there, and may have a look for when it is
// free.
class UIChapterNode : public engine::Component {
  COMPONENT(UIChapterNode)
public:
  void Setup();
  engine::Image* Island() const { return _imgIsland; }
  engine::SceneObject* Sign() const { return _sign && _sign->IsActive() ? _sign.Get() : nullptr; }

private:
  void ShowSign(const std::vector<std::string>& news);

  engine::Ref<UIMapSaga> _mapSaga;
  int _chapter = 1;
  std::vector<engine::Ref<UIStageNode>> _lstStageNode;
  engine::Ref<engine::Image> _imgIsland;
  const engine::Sprite* _spriteFree = nullptr;
  engine::Ref<engine::SceneObject> _sign;  // of what is new there, until he gets there
  engine::Ref<Sorvani::Utils::ListItemGenerator> _signList;
};

// Something that has a crown once nothing of it is left to buy.
class UIGoal : public engine::Component {
  COMPONENT(UIGoal)
public:
  void Setup(const std::string& icon, int reached, int all);

private:
  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::Label> _text;
  engine::Ref<engine::SceneObject> _crown;
};

// The crowns that are left to want once all islands are free: one for each kind of troops, and for the
// skills.
class UIGoals : public engine::Component {
  COMPONENT(UIGoals)
public:
  void Setup();

private:
  engine::Ref<Sorvani::Utils::ListItemGenerator> _list;
  engine::Ref<engine::Label> _txtTitle;
};

// The way through all stages.
class UIMapSaga : public engine::Component {
  COMPONENT(UIMapSaga)
public:
  void Setup();            // and shows the next stage
  static void ComeBack();  // scrolls back to the next stage
  void Celebrate();        // what is in sight
  void ShowAdvance();      // by a hop of the next stage, if it is another than on the last map
  void SetNext(engine::SceneObject* stage) { _next = stage; }
  std::string NewsOf(int stage) const;  // empty once the player is there

protected:
  void OnWake() override;
  void OnDestroy() override;

private:
  float WayDownTo(const engine::SceneObject* place) const;  // from the upper end
  void ShowIslands();
  engine::Routine HopOnceSeen();
  // Scrolls a place to the middle, as far as its whole island stays in sight, and above all the island's
  // sign.
  void ScrollToPosition(const engine::SceneObject* place);

  std::vector<engine::Ref<UIChapterNode>> _lstChapterNode;
  engine::Ref<engine::ScrollView> _scrollRect;
  engine::Ref<UIGoals> _goals;
  engine::Ref<engine::SceneObject> _confetti;

  std::map<int, std::string> _news;  // by their stages
  engine::Ref<engine::SceneObject> _next;

  inline static engine::Ref<UIMapSaga> _shown;
};

}  // namespace Tarnholm
