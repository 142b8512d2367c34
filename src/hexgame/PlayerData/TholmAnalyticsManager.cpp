/*
 * Turns each call into one log line and one event for the listeners of OnEvent, in that order,
 * both through Send. Nothing is kept here for listeners that join later.
 */
#include "hexgame/PlayerData/TholmAnalyticsManager.h"

#include "engine/base/Log.h"
#include "engine/base/ProcessState.h"

namespace Tarnholm {

using Orvo::AnalyticsEvent;
using Orvo::AnalyticsEventType;

engine::Event<const AnalyticsEvent&> TholmAnalyticsManager::OnEvent;

namespace {

// OnEvent is static, so its listeners belong to no object that could drop them at its end; this
// hands over a function that removes them all.
const engine::ProcessState forgetTholmAnalyticsManager([] { TholmAnalyticsManager::OnEvent.RemoveAll(); });

void Send(const std::string& line, const AnalyticsEvent& event) {
  engine::Log::Info(line);
  TholmAnalyticsManager::OnEvent(event);
}

}  // namespace

void TholmAnalyticsManager::MainMenuLoaded() {
  Send("MainMenuLoaded", {AnalyticsEventType::MainMenuLoaded});
}

void TholmAnalyticsManager::GameplayStarted() {
  Send("GameplayStarted", {AnalyticsEventType::GameplayStarted});
}

void TholmAnalyticsManager::LevelStarted(int level) {
  Send("LevelStarted: " + std::to_string(level), {AnalyticsEventType::LevelStarted, level});
}

void TholmAnalyticsManager::LevelFailed() {
  // The reason is a fixed text, the same for each defeat.
  Send("LevelFailed", {.Type = AnalyticsEventType::LevelFailed, .Reason = "LevelFailed"});
}

void TholmAnalyticsManager::LevelCompleted() {
  Send("LevelCompleted", {AnalyticsEventType::LevelCompleted});
}

void TholmAnalyticsManager::TutorialStepStarted(int step) {
  // The event carries the step as text, whereas LevelStarted passes its level as a number.
  std::string name = std::to_string(step);
  Send("TutorialStepStarted: " + name, {.Type = AnalyticsEventType::TutorialStepStarted, .Step = name});
}

void TholmAnalyticsManager::TutorialStepCompleted() {
  Send("TutorialStepCompleted", {AnalyticsEventType::TutorialStepCompleted});
}

}  // namespace Tarnholm
