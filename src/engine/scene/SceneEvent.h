#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"

namespace engine {

// An event whose first listeners stand in the scene file: "OnClick": ["Popup.OnBtnClose", "Tabs.Select(2)"].
// They are called first, in their order, then those that code added.
class SceneEvent : public Event<> {
public:
  struct Answer {
    Ref<Component> Target;
    std::string MethodName;
    std::string Argument;
  };

  void Raise() const {
    AnswerWith({});
    Event<>::Raise();
  }
  void operator()() const { Raise(); }

  const std::vector<Answer>& Answers() const { return _answers; }
  void SetAnswers(std::vector<Answer> answers) { _answers = std::move(answers); }

protected:
  // Calls the scene file's listeners with the event's values.
  void AnswerWith(std::span<const Argument::Told> values) const;

private:
  std::vector<Answer> _answers;
};

namespace detail {
template <std::derived_from<SceneEvent> E>
struct MakeType<E> {
  static const Type& Get() {
    static const Type& type = KeepType("Event", Kind::Event, sizeof(E));
    return type;
  }
};
}  // namespace detail

}  // namespace engine
