/*
 * Shows the islands with the state, reward and news of their stages, and keeps the view on the
 * stage that is next. Setup collects the news first, then has the chapters fill their nodes; the
 * one that holds the current stage reports its node through SetNext, which gives the map its place
 * to scroll to. Moving the view also decides which island pictures are switched on. The map that
 * woke last is held in _shown, so that ComeBack can reach it from other screens.
 */
#include "hexgame/Menu/UIMapSaga.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/ProcessState.h"
#include "engine/graphics/Screen.h"
#include "frameworks/core/Utils/Format.h"
#include "frameworks/ui/Transition.h"
#include "frameworks/ui/UIHelpers.h"
#include "hexgame/Config/ConfigManager.h"
#include "hexgame/Menu/UIAdventurePopup.h"
#include "hexgame/PlayerData/PlayerDataManager.h"
#include "hexgame/PlayerData/PlayerSections.h"
#include "hexgame/PlayerData/TholmUtils.h"
#include "hexgame/UI/CommonControls.h"
#include "hexgame/UI/Popups.h"

namespace Tarnholm {

using namespace engine;

DESCRIBE(UIStageNode) {
  FIELDS(_lstDot, _imgNode, _tmpStageNum, _spritePassedOpen, _spritePassedLocked, _spriteCurrent,
         _spriteLocked, _spriteDotOn, _spriteDotOff, _ezTag, _hardTag, _lastNodeFx, _currentStageFX,
         _firstReward, _iconReward, _news, _imgNews, _flag);
  METHODS(OnClick);
}
DESCRIBE(UIChapterNode) {
  FIELDS(_mapSaga, _chapter, _lstStageNode, _imgIsland, _spriteFree, _sign, _signList);
}
DESCRIBE(UIGoal) {
  FIELDS(_icon, _text, _crown);
}
DESCRIBE(UIGoals) {
  FIELDS(_list, _txtTitle);
}
DESCRIBE(UIMapSaga) {
  FIELDS(_lstChapterNode, _scrollRect, _goals, _confetti);
  METHODS(Setup);
}

namespace {
const PlayerProfile& Profile() {
  return *PlayerDataManager::Instance()->Profile();
}
constexpr float GreyOfIslandsToCome = 0.85f;

// Kept outside the class so that it outlives a map: the next one compares its stage with this to
// see whether the player has advanced.
int stageOfLastMap = 0;  // 0: none was shown yet
const engine::ProcessState forgetLastMap([] { stageOfLastMap = 0; });
}  // namespace

void UIStageNode::Setup(const ConfigStageRecord& record, bool isLastNode) {
  _stage = record.Stage;
  _tmpStageNum->SetText(std::to_string(_stage));
  _ezTag->SetActive(record.Mode == StageMode::Easy);
  _hardTag->SetActive(record.Mode == StageMode::Hard);

  auto reward = TholmUtils::ParseFirstItemInfo(record.FirstReward);
  const bool hasReward = reward && Profile().GetCompletedStage() < _stage;
  _firstReward->SetActive(hasReward);
  if (hasReward) _iconReward->Setup(*reward);

  const int current = Profile().GetCurrentStage();
  const bool isNext =
      _stage == current && Profile().GetCompletedStage() < _stage;  // the last one stays current
  _lastNodeFx->SetActive(isLastNode);
  _flag->SetActive(isLastNode && Profile().GetCompletedStage() >= _stage);
  _currentStageFX->SetActive(isNext);
  // The negative pivot puts the bubble higher by 0.6 of its own height.
  _firstReward->GetRect()->SetPivot({0.5f, isNext ? -0.6f : 0});  // above its crown
  // With 7 completed and 8 current, 9 is locked, 8 is the next one and 5 is passed. Once the very
  // last stage is won it is still current but no longer next, and so it falls into the passed
  // case.
  if (_stage > current) {
    ShowNode(_spriteLocked, false);
  } else if (isNext) {
    ShowNode(_spriteCurrent, true);
  } else {
    ShowNode(record.Repeatable ? _spritePassedOpen : _spritePassedLocked, true);
  }
}

void UIStageNode::ShowNews(const std::string& id) {
  const bool hasNews = !id.empty() && ShowBuildingOrFace(_imgNews, id);
  _news->SetActive(hasNews);
  RectTransform* reward = _firstReward->GetRect();  // beside them, else in the middle
  reward->SetPivot({hasNews ? 0.5f : 1, reward->Pivot().y});
}

void UIStageNode::ShowNode(const Sprite* sprite, bool dotsLit) {
  _imgNode->SetSprite(sprite);
  // The sprites may differ in size and pivot, so both are taken over anew after each change of
  // sprite.
  _imgNode->SetNativeSize();
  if (sprite) _imgNode->GetRect()->SetPivot(sprite->Pivot);
  for (Image* dot : _lstDot) {
    if (dot) dot->SetSprite(dotsLit ? _spriteDotOn : _spriteDotOff);
  }
}

void UIStageNode::OnClick() {
  ShowPopup(PopupName::StageInfo, UIStageInfoPopup::Param{_stage});
}

void UIChapterNode::Setup() {
  const auto rows = ConfigManager::Stage->GetStagesByChapter(_chapter);
  const int current = Profile().GetCurrentStage();
  // A chapter without rows counts as neither reached nor free.
  const bool isReached = rows.First() && current >= rows.First()->Stage;
  _imgIsland->SetGrey(isReached ? 0 : GreyOfIslandsToCome);
  const bool isFree = rows.Count() > 0 && Profile().GetCompletedStage() >= rows[rows.Count() - 1].Stage;
  if (_spriteFree && isFree) _imgIsland->SetSprite(_spriteFree);

  std::vector<std::string> news;
  int i = -1;
  for (UIStageNode* node : _lstStageNode) {
    // The island may have more nodes than the table has stages; those left over are hidden.
    const bool isThere = ++i < rows.Count();
    node->Owner()->SetActive(isThere);
    if (!isThere) continue;
    node->Setup(rows[i], i + 1 == rows.Count());
    const std::string id = _mapSaga->NewsOf(rows[i].Stage);
    node->ShowNews(id);
    if (!id.empty()) news.push_back(id);
    if (rows[i].Stage == current) _mapSaga->SetNext(node->Owner());
  }
  // The sign tells what an island will bring, so it goes once the player has reached it: an empty
  // list hides it.
  ShowSign(isReached ? std::vector<std::string>() : news);
}

void UIChapterNode::ShowSign(const std::vector<std::string>& news) {
  if (!_sign) return;
  _sign->SetActive(!news.empty());
  auto id = news.begin();
  for (Image* icon : _signList->Setup<Image>(static_cast<int>(news.size()))) ShowBuildingOrFace(icon, *id++);
}

void UIGoal::Setup(const std::string& icon, int reached, int all) {
  ShowIcon(_icon, icon);
  _text->SetText(Orvo::Format("{0}/{1}", reached, all));
  _crown->SetActive(reached >= all);
}

void UIGoals::Setup() {
  const PlayerDataManager& player = *PlayerDataManager::Instance();
  const bool isAllFree = Profile().GetCompletedStage() >= ConfigStage::MaxStage;
  Owner()->SetActive(isAllFree);
  if (!isAllFree) return;

  const std::vector<TroopData> troops = player.Troops()->GetListTroopUnlocked();
  const int levels = ConfigManager::TroopLevel->Records().Count();
  const int skills = player.SkillTree()->GetUnlockedSkillNumber();
  const int allSkills = ConfigManager::SkillTreeUnlock->Records().Count();
  auto troop = troops.begin();
  // One item more than there are troops: when the iterator has reached the end, the item left is
  // the one for the skills. With 3 troops that is the fourth.
  for (UIGoal* goal : _list->Setup<UIGoal>(static_cast<int>(troops.size()) + 1)) {
    if (troop == troops.end()) {
      goal->Setup("hex_tab_skills", skills, allSkills);
    } else {
      goal->Setup("icon_" + EnumName(troop->Id), troop->Level, levels);
      ++troop;
    }
  }
  // The title changes only when the skills are complete and each unlocked troop is at the highest
  // level, which is the number of rows in the level table.
  const bool isAllDone = skills >= allSkills && std::ranges::all_of(troops, [levels](const TroopData& one) {
                           return one.Level >= levels;
                         });
  _txtTitle->SetText(isAllDone ? "All crowns are yours. Hurray!" : "All islands are free! Win the crowns:");
}

// Putting each chapter in first place in turn reverses their order: A, B, C becomes C, B, A. So an
// earlier island is drawn over the one that follows it.
void UIMapSaga::OnWake() {
  _shown = this;
  _scrollRect->OnMoved.Add(this, &UIMapSaga::ShowIslands);
  // The bubbles over an island's last stage lie on the next one's sign.
  for (const UIChapterNode* chapter : _lstChapterNode) chapter->Owner()->SetSiblingIndex(0);
}

// The news has to be there before the chapters ask for it, and the goals have to be shown or
// hidden before the scroll, which makes room for them. ShowIslands is called here as well, in case
// the view didn't move.
void UIMapSaga::Setup() {
  _news = TholmUtils::GetNewsByStage();
  for (UIChapterNode* chapter : _lstChapterNode) chapter->Setup();
  if (_goals) _goals->Setup();
  if (_next) ScrollToPosition(_next);
  ShowIslands();
}

// Stricter than the stage window, which still tells the news of the current stage. With 8 as
// current, the map shows news from 9 on.
std::string UIMapSaga::NewsOf(int stage) const {
  const auto found = _news.find(stage);
  return found == _news.end() || stage <= Profile().GetCurrentStage() ? "" : found->second;
}

// Measured from the content's upper edge and growing downwards, like the scroll offset: with the
// edge at 0, a place at y = -500 gives 500.
float UIMapSaga::WayDownTo(const SceneObject* place) const {
  const RectTransform* content = _scrollRect->Content();
  return content->LocalRect().Top() - content->Owner()->ToLocal(place->Position()).y;
}

// The goals are counted again, as levels and skills may have changed on other screens since.
void UIMapSaga::ComeBack() {
  if (!_shown || !_shown->_next) return;
  if (_shown->_goals) _shown->_goals->Setup();
  _shown->ScrollToPosition(_shown->_next);
}

void UIMapSaga::Celebrate() {
  // The offset grows downwards and y upwards, hence the minus: at an offset of 800 the confetti is
  // put at -800.
  _confetti->GetRect()->SetAnchoredPosition({0, -_scrollRect->Offset().y});
  _confetti->SetActive(true);
}

void UIMapSaga::ShowAdvance() {
  // The stage is noted even if nothing hops, so an advance is shown once only. From 7 to 8 the
  // node hops; on the first map, or with the stage unchanged, it doesn't.
  const int stage = Profile().GetCurrentStage(), before = std::exchange(stageOfLastMap, stage);
  if (before > 0 && stage > before && _next) StartRoutine(HopOnceSeen());
}

// Waits for the transition to end, or the hop would be over before it could be seen.
Routine UIMapSaga::HopOnceSeen() {
  constexpr float Height = 0.45f, Duration = 0.6f;
  while (Orvo::UI::Transition::IsRunning()) co_await NextFrame();
  PunchScale(_next, {Height, Height, 0}, Duration, 3, 0.5f);
}

// The offset is the view's upper edge. With a view of 1600 and a place at 2000, 1200 would centre
// it. If its island's middle is at 2300, then 2300 + 340 + 340 - 1600 = 1380 is larger, so the
// view moves down until the shore clears the wall.
void UIMapSaga::ScrollToPosition(const SceneObject* place) {
  constexpr float Counters = 150, Wall = 340, Shore = 340;  // what covers the view; below an island's middle
  const float view = _scrollRect->Viewport()->Size().y;
  float offset = WayDownTo(place) - view / 2;
  const SceneObject* sign = _goals && _goals->Owner()->IsActive() ? _goals->Owner() : nullptr;
  for (const UIChapterNode* chapter : _lstChapterNode) {
    if (place->Parent() == chapter->Owner()) {
      offset = std::max(offset, WayDownTo(chapter->Owner()) + Shore + Wall - view);
    }
    if (!sign) sign = chapter->Sign();
  }
  // The sign has the last word, even over the shore. At an offset of 1380, a sign 200 high with
  // its middle at 1400 reaches down to 1500 and so into the view, which moves up to 1400 - 100 -
  // 150 = 1150 to show it whole below the counters. A sign that lies wholly above the view changes
  // nothing.
  if (sign) {
    const float half = sign->GetRect()->Size().y / 2, middle = WayDownTo(sign);
    if (middle + half > offset) offset = std::min(offset, middle - half - Counters);
  }
  _scrollRect->SetOffset({0, offset});
}

// Islands are large pictures. So only those in view are there, and the others are drawn ahead, the nearest
// first.
void UIMapSaga::ShowIslands() {
  const float view = _scrollRect->Viewport()->Size().y, middle = _scrollRect->Offset().y + view / 2;
  // A multimap, so that two islands equally far away are both kept.
  std::multimap<float, const Sprite*> islands;  // by their way from the middle
  bool isOther = false;
  for (const UIChapterNode* chapter : _lstChapterNode) {
    Image* island = chapter->Island();
    const float away = std::abs(WayDownTo(island->Owner()) - middle);
    // Two spans overlap if their middles are closer than half their summed lengths: an island 900
    // high in a view of 1600 is seen from less than 1250 away.
    const bool isSeen = away < (island->GetRect()->Size().y + view) / 2;
    islands.emplace(away, island->GetSprite());
    isOther |= isSeen != island->IsEnabled();
    island->SetEnabled(isSeen);
  }
  // This runs at every move of the view, so the list is handed on only when an island has come
  // into view or left it.
  if (!isOther) return;
  std::vector<const Sprite*> ahead;
  for (const auto& [away, sprite] : islands) ahead.push_back(sprite);
  Screen::Prepare(ahead);
}

void UIMapSaga::OnDestroy() {
  Screen::Prepare({});  // they take memory
}

}  // namespace Tarnholm
