/*
 * Reports the player's progress in two forms at once: a readable log line and an AnalyticsEvent
 * for whoever listens to OnEvent. Each report builds both and hands them to Send, which logs
 * before it raises the event. GetStageUniqueId and GetStageCode name a stage by number and by
 * text; the event of a started stage carries the number.
 */
#include "game/Runtime/Systems/QuilloraAnalyticsManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"
#include "game/Runtime/Config/BattleTables.h"
#include "game/Runtime/Config/VelmoraConfigManager.h"

namespace Quillora {

engine::Event<const AnalyticsEvent&> QuilloraAnalyticsManager::OnEvent;

namespace {

constexpr std::string_view LOG_PREFIX = "[QuilloraAnalytics]";
constexpr int STAGE_ID_SHIFT_BITS = 16;
constexpr int STAGE_ID_PART_MAX = 65535;

// OnEvent is static and keeps its listeners until they are removed; this registers the function
// that does so.
engine::ProcessState forgetQuilloraAnalyticsManager([] { QuilloraAnalyticsManager::OnEvent.RemoveAll(); });

void Send(std::string_view line, const AnalyticsEvent& event) {
  engine::Log::Info(fmt::format("{} {}", LOG_PREFIX, line));
  QuilloraAnalyticsManager::OnEvent(event);
}

// Where the table has no id for it, stage 5 of chapter 2 reads "levelId=131077 stage=2-5".
std::string DescribeStage(int chapter, int stage) {
  return fmt::format("levelId={} stage={}", QuilloraAnalyticsManager::GetStageUniqueId(chapter, stage),
                     QuilloraAnalyticsManager::GetStageCode(chapter, stage));
}

}  // namespace

void QuilloraAnalyticsManager::MainMenuLoaded() {
  Send("MainMenuLoaded", {AnalyticsEventType::MainMenuLoaded});
}

void QuilloraAnalyticsManager::GameplayStarted() {
  Send("GameplayStarted", {AnalyticsEventType::GameplayStarted});
}

void QuilloraAnalyticsManager::LevelStarted(int level) {
  Send(fmt::format("LevelStarted levelId={}", level), {AnalyticsEventType::LevelStarted, level});
}

void QuilloraAnalyticsManager::LevelStarted(int chapter, int stage) {
  Send("LevelStarted " + DescribeStage(chapter, stage),
       {AnalyticsEventType::LevelStarted, GetStageUniqueId(chapter, stage)});
}

void QuilloraAnalyticsManager::LevelFailed() {
  Send("LevelFailed reason=LevelFailed", {.Type = AnalyticsEventType::LevelFailed, .Reason = "LevelFailed"});
}

void QuilloraAnalyticsManager::LevelFailed(int chapter, int stage) {
  Send(fmt::format("LevelFailed {} reason=LevelFailed", DescribeStage(chapter, stage)),
       {.Type = AnalyticsEventType::LevelFailed, .Reason = "LevelFailed"});
}

void QuilloraAnalyticsManager::LevelCompleted() {
  Send("LevelCompleted", {AnalyticsEventType::LevelCompleted});
}

void QuilloraAnalyticsManager::LevelCompleted(int chapter, int stage) {
  Send("LevelCompleted " + DescribeStage(chapter, stage), {AnalyticsEventType::LevelCompleted});
}

void QuilloraAnalyticsManager::TutorialStepStarted(std::string_view step) {
  // The event gets its own copy of the step's name, as a string_view doesn't keep its text alive.
  Send(fmt::format("TutorialStepStarted step={}", step),
       {.Type = AnalyticsEventType::TutorialStepStarted, .Step = std::string(step)});
}

void QuilloraAnalyticsManager::TutorialStepCompleted() {
  Send("TutorialStepCompleted", {AnalyticsEventType::TutorialStepCompleted});
}

int QuilloraAnalyticsManager::GetStageUniqueId(int chapter, int stage) {
  const auto& stages = VelmoraConfigManager::BattleStageWave;
  // 0 stands for no id, so a missing table and an id that isn't positive both lead to the computed
  // one below.
  int id = stages ? stages->GetStageUniqueId(chapter, stage) : 0;
  if (id > 0) return id;
  // Each number gets 16 bits, so two different pairs within 1 to 65535 never share a computed id:
  // chapter 2, stage 5 gives 2 * 65536 + 5 = 131077. The clamp keeps a large stage out of the
  // chapter's bits.
  auto part = [](int number) { return static_cast<uint32_t>(std::clamp(number, 1, STAGE_ID_PART_MAX)); };
  return static_cast<int>(part(chapter) << STAGE_ID_SHIFT_BITS | part(stage));
}

std::string QuilloraAnalyticsManager::GetStageCode(int chapter, int stage) {
  // Numbers below 1 count as 1: chapter 0, stage 3 gives "1-3".
  return fmt::format("{}-{}", std::max(1, chapter), std::max(1, stage));
}

}  // namespace Quillora
