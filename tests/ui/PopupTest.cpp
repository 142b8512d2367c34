/*
 * Runs popups through their life and compares the order of events with what is expected. ShowPopup
 * makes the popup at once and starts it in the next frame; the hooks then come as init, showing
 * and shown, and after a Hide as hiding and hidden. DiaryPopup writes them into one static string,
 * which TakeLines returns and empties, and OnHook lets a test act from inside a hook. Animations
 * take time, so a Wait must outlast them before an end state is read. The message box tests build
 * on the same fixture.
 */
#include "UiTestBase.h"
#include "engine/data/Store.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"

namespace Orvo::UI {

using namespace engine;
using testing::ElementsAre;

// Writes down what happens to it, and does what a case tells it to in one of its hooks.
class DiaryPopup : public UIPopup {
  COMPONENT(DiaryPopup)
public:
  // Shared by all popups of this class and kept from test to test, hence the clearing in SetUp.
  static inline std::string Lines;
  static inline std::function<void(const std::string& hook, DiaryPopup& popup)> OnHook;

protected:
  void OnInit() override { Note("init"); }
  void OnShowing() override { Note("showing"); }
  void OnShown() override { Note("shown"); }
  void OnHiding() override { Note("hiding"); }
  void OnHidden() override { Note("hidden"); }

private:
  // A line is the hook, then the parameter if there is an int, then a space: showing with 2 gives
  // "showing2 ", without a parameter "showing ". It is written before OnHook runs, so a hook that
  // throws or hides the popup is still on record, in front of what it sets off.
  void Note(const std::string& hook) {
    int* number = ParameterAs<int>();
    Lines += hook + (number ? std::to_string(*number) : "") + " ";
    if (OnHook) OnHook(hook, *this);
  }
};
DESCRIBE(DiaryPopup) {
  BASE(UIPopup);
}

class PopupTest : public UiTestBase {
protected:
  void SetUp() override {
    DiaryPopup::Lines.clear();
    DiaryPopup::OnHook = nullptr;
    AddPopup("One", "DiaryPopup");
    AddPopup("Two", "DiaryPopup");
    Load();
  }
  static std::string TakeLines() { return std::exchange(DiaryPopup::Lines, {}); }
  static UIPopup* Popup(std::string_view name) { return UIManager::Instance()->GetPopup(name); }
  static VisibilityState StateOf(std::string_view name) { return Popup(name)->VisibilityState(); }
  // Nothing of it is seen or catches a tap.
  static void ExpectGone(std::string_view name) {
    EXPECT_EQ(StateOf(name), VisibilityState::Hidden);
    EXPECT_FALSE(Popup(name)->Overlay.RectTransform->Owner()->IsActiveInHierarchy());
    // The point lies beside the panel, where the overlay would take a tap, so this also fails if
    // another popup is still open there.
    EXPECT_TRUE(Pointers::ObjectsAt({20, 20}).empty());
  }
};

TEST_F(PopupTest, ComesInTheNextFrameAndGoesWithItsHooksInOrder) {
  std::vector<std::string> told;
  UIManager::Instance()->PopupManager()->OnShowPopup.Add(
      Always, [&](const std::string& name) { told.push_back(name); });
  UIManager::ShowPopup("One", 1);
  UIManager::ShowPopup("One", 2);  // in the same frame only the parameter counts
  // Made at once with the first parameter; the second replaces it before showing runs.
  EXPECT_EQ(TakeLines(), "init1 ");
  Frame();
  EXPECT_EQ(TakeLines(), "showing2 ");
  EXPECT_FALSE(UIManager::GetVisiblePopup("One"));
  Wait(0.4);
  EXPECT_EQ(TakeLines(), "shown2 ");
  EXPECT_EQ(UIManager::GetVisiblePopup("One"), Popup("One"));
  EXPECT_EQ(Popup("One")->Container.RectTransform->Owner()->LocalScale(), Vector3(1, 1, 1));

  // It is already there, so only shown runs again, with the new parameter.
  UIManager::ShowPopup("One", 3);
  EXPECT_EQ(TakeLines(), "shown3 ");
  EXPECT_EQ(UIManager::GetVisiblePopupCount(), 1);

  Popup("One")->Hide(false);
  EXPECT_EQ(TakeLines(), "hiding3 ");
  Wait(0.4);
  EXPECT_EQ(TakeLines(), "hidden3 ");
  ExpectGone("One");
  EXPECT_THAT(told, ElementsAre("One", "One", "One"));
}

TEST_F(PopupTest, WhoWaitsForAPopupHearsOfItsEnd) {
  Task<> waiting = UIManager::ShowPopupWaitToHide("One");
  Wait(1);
  EXPECT_FALSE(waiting.IsDone());
  Popup("One")->Hide(false);
  Wait(0.4);
  EXPECT_TRUE(waiting.IsDone());

  // However short it was there.
  DiaryPopup::OnHook = [](const std::string& hook, DiaryPopup& popup) {
    // Hidden again before it was ever shown; the wait must end all the same.
    if (hook == "showing") popup.Hide(true);
  };
  Task<> shortVisit = UIManager::ShowPopupWaitToHide("One");
  Wait(0.1);
  EXPECT_TRUE(shortVisit.IsDone());
  DiaryPopup::OnHook = nullptr;

  // One that is still closing, and will be made anew.
  AddPopup("Once", "DiaryPopup", R"(, "AfterHideBehaviour": "Destroy")");
  UIManager::ShowPopup("Once");
  Wait(0.5);
  Popup("Once")->Hide(false);
  // Asked while the old popup still closes, so this waits for the one made after it. The end of
  // the old one must not finish the task, which is why it is still not done a second later.
  Task<> nextVisit = UIManager::ShowPopupWaitToHide("Once");
  Wait(1);
  EXPECT_FALSE(nextVisit.IsDone());
  Popup("Once")->Hide(true);
  Wait(0.1);
  EXPECT_TRUE(nextVisit.IsDone());

  Task<> destroyed = UIManager::ShowPopupWaitToHide("Two");
  Wait(0.5);
  Destroy(Popup("Two")->Owner());
  Wait(0.1);
  EXPECT_TRUE(destroyed.IsDone());
}

TEST_F(PopupTest, ATapBesideItClosesIt) {
  UIManager::ShowPopup("One");
  Wait(0.5);
  Tap({20, 20});
  Wait(0.4);
  ExpectGone("One");
}

TEST_F(PopupTest, ScenesAndOtherPopupsOpenItByItsName) {
  AddPopup("Door", "DiaryPopup");
  // Hall is only a template built on Door and was not added with AddPopup; its name is enough to
  // open it. The delimiter json is needed because the text has a bracket and a quote after Two,
  // which would end a plain raw string.
  ASSERT_TRUE(Templates::AddText(
      R"json({"name": "Hall", "template": "Door", "children": [
        {"name": "BtnTwo", "rect": {}, "components": [{"type": "Button", "OnClick": "OpenFromScreen(Two)"}]}]})json",
      "test"));
  Load(
      R"json({"name": "BtnHall", "rect": {}, "components": [{"type": "Button", "OnClick": "/UI.ShowPopup(Hall)"}]})json");
  Get<Button>("BtnHall")->OnClick();
  Wait(0.5);
  ASSERT_TRUE(UIManager::GetVisiblePopup("Hall"));
  UIManager::ShowPopup("One");
  Get<Button>("Hall/BtnTwo")->OnClick();
  Wait(0.5);
  EXPECT_FALSE(UIManager::GetVisiblePopup("Two")) << "another was about to cover the button";
  // One is there by now and no popup is on its way, so the same call opens Two. OnClick is called
  // directly, so it does not matter that the button is covered.
  Get<Button>("Hall/BtnTwo")->OnClick();
  Wait(0.5);
  EXPECT_TRUE(UIManager::GetVisiblePopup("Two"));
}

// Only the one on top is meant, and only if it may be closed so.
TEST_F(PopupTest, TheBackKeyClosesTheTopOne) {
  AddPopup("Must", "DiaryPopup", R"(, "CloseByBackButton": false)");
  // Key down for one frame, then up and time for the closing to end, so that each press meets a
  // settled stack.
  auto pressBack = [this] {
    Input::AddKey("Escape", true);
    Frame();
    Input::AddKey("Escape", false);
    Wait(0.5);
  };
  for (const char* name : {"One", "Must", "Two"}) {
    UIManager::ShowPopup(name);
    Wait(0.5);
  }
  // The first press closes Two; the other two meet Must, which refuses and does not let them
  // through to One.
  for (int i = 0; i < 3; ++i) pressBack();
  EXPECT_EQ(StateOf("Two"), VisibilityState::Hidden);
  EXPECT_EQ(StateOf("Must"), VisibilityState::Shown);
  EXPECT_EQ(StateOf("One"), VisibilityState::Shown);
  Popup("Must")->Hide(true);
  pressBack();
  ExpectGone("One");
}

// The newest wish wins, whichever hook it comes from, and nothing stays half open.
TEST_F(PopupTest, HooksMayChangeTheirMind) {
  struct Case {
    const char* Hook;
    std::function<void(DiaryPopup&)> Do;
    VisibilityState End;
  };
  auto hideAtOnce = [](DiaryPopup& popup) { popup.Hide(true); };
  auto hide = [](DiaryPopup& popup) { popup.Hide(false); };
  auto showAgain = [](DiaryPopup& popup) { popup.Show(5); };
  const Case cases[] = {
      {"showing", hideAtOnce, VisibilityState::Hidden}, {"showing", hide, VisibilityState::Hidden},
      {"shown", hideAtOnce, VisibilityState::Hidden},   {"shown", hide, VisibilityState::Hidden},
      {"hiding", showAgain, VisibilityState::Shown},    {"hidden", showAgain, VisibilityState::Shown},
  };
  for (const Case& test : cases) {
    for (bool instant : {false, true}) {
      SCOPED_TRACE(fmt::format("{}, instant {}", test.Hook, instant));
      UIManager::ShowPopup("One");
      UIPopupController* controller = Popup("One")->Controller();
      // Set right after ShowPopup, when the popup exists but has not begun to appear, so the
      // setting counts from the first change on.
      controller->ShowBehavior.InstantAnimation = controller->HideBehavior.InstantAnimation = instant;
      bool isDone = false;
      DiaryPopup::OnHook = [&](const std::string& hook, DiaryPopup& popup) {
        // The flag lets the hook act a single time and also proves below that the hook was reached
        // at all.
        if (hook == test.Hook && !std::exchange(isDone, true)) test.Do(popup);
      };
      Wait(0.5);
      // In the first four cases the popup has hidden itself by now and there is nothing left to
      // close; in the last two this sets off the hook. The 0.8 seconds leave time to close and
      // open again.
      Popup("One")->Hide(false);
      Wait(0.8);
      EXPECT_TRUE(isDone);
      EXPECT_EQ(StateOf("One"), test.End);
      // The function refers to isDone, which ends with this round.
      DiaryPopup::OnHook = nullptr;

      // It can be opened and closed as ever.
      UIManager::ShowPopup("One");
      Wait(0.5);
      EXPECT_TRUE(UIManager::GetVisiblePopup("One"));
      EXPECT_EQ(Popup("One")->CanvasGroup()->Alpha(), 1);
      Popup("One")->Hide(true);
      ExpectGone("One");
    }
  }
}

TEST_F(PopupTest, AFaultInAHookDoesNotLeaveItHalfOpen) {
  DiaryPopup::OnHook = [](const std::string& hook, DiaryPopup&) { throw std::runtime_error(hook); };
  UIManager::ShowPopup("One");
  Wait(0.5);
  EXPECT_EQ(StateOf("One"), VisibilityState::Shown);
  Popup("One")->Hide(false);
  Wait(0.5);
  ExpectGone("One");
  // One for each hook: init, showing, shown, hiding and hidden.
  EXPECT_EQ(Errors.size(), 5u);
  Errors.clear();
}

TEST_F(PopupTest, OneThatIsClosingIsShownAfterwards) {
  UIManager::ShowPopup("One", 1);
  Wait(0.5);
  Popup("One")->Hide(false);
  TakeLines();
  UIManager::ShowPopup("One", 2);
  EXPECT_EQ(TakeLines(), "");
  Wait(1);
  // The old visit ends with its own parameter 1; the 2 is not taken over before that.
  EXPECT_EQ(TakeLines(), "hidden1 showing2 shown2 ");
}

// The way back from one screen may open the next one while all are being closed.
TEST_F(PopupTest, AllAreHiddenWhileOthersAreMade) {
  AddPopup("Three", "DiaryPopup");
  UIManager::ShowPopup("One");
  UIManager::ShowPopup("Two");
  Wait(0.5);
  DiaryPopup::OnHook = [](const std::string& hook, DiaryPopup& popup) {
    // Runs inside the outer HideAllPopups, starts a second one and adds a popup. The outer one
    // must get to its end although the popups change meanwhile, and must leave Three alone, which
    // was asked for during its round.
    if (hook != "hidden" || popup.Name() != "One") return;
    UIManager::HideAllPopups(true);
    UIManager::ShowPopup("Three");
  };
  UIManager::HideAllPopups(true);
  EXPECT_EQ(StateOf("One"), VisibilityState::Hidden);
  EXPECT_EQ(StateOf("Two"), VisibilityState::Hidden);
  Wait(0.5);
  EXPECT_EQ(UIManager::GetTopVisiblePopup(), Popup("Three"));
}

TEST_F(PopupTest, SettingsSayWhatBecomesOfAHiddenOne) {
  AddPopup("Off", "DiaryPopup", R"(, "DeactiveObjectWhenHide": true)");
  AddPopup("Once", "DiaryPopup", R"(, "AfterHideBehaviour": "Destroy")");
  // Twice, because the second showing has to bring back an object that was switched off.
  for (int i = 0; i < 2; ++i) {
    UIManager::ShowPopup("Off");
    Wait(0.5);
    EXPECT_EQ(StateOf("Off"), VisibilityState::Shown);
    Popup("Off")->Hide(false);
    Wait(0.5);
    EXPECT_FALSE(Popup("Off")->Owner()->IsActive());
  }
  UIManager::ShowPopup("Once", 1);
  Wait(0.5);
  Ref<UIPopup> first = Popup("Once");
  first->Hide(true);
  TakeLines();
  // The old popup is hidden but not yet gone, and it must not be used again: init2 below tells
  // that a new one was made.
  UIManager::ShowPopup("Once", 2);  // in the frame in which the old one goes
  EXPECT_NE(Popup("Once"), first);
  Wait(0.5);
  EXPECT_FALSE(first);
  EXPECT_EQ(TakeLines(), "init2 showing2 shown2 ");
}

TEST_F(PopupTest, OneThatIsSwitchedOffBeforeItAppearsAppearsLater) {
  UIManager::ShowPopup("One", 1);
  // Before its first frame, so showing has not run. The wish and its parameter 1 must outlast the
  // time it is off.
  Popup("One")->Owner()->SetActive(false);
  Wait(0.1);
  TakeLines();
  Popup("One")->Owner()->SetActive(true);
  Wait(0.5);
  EXPECT_EQ(TakeLines(), "showing1 shown1 ");
  EXPECT_TRUE(Popup("One")->Container.RectTransform->Owner()->IsActive());
}

// Whoever switches a popup's object off in the middle of a change finds it whole when it is back.
TEST_F(PopupTest, AnInterruptedChangeIsFinishedLater) {
  UIManager::ShowPopup("One");
  Wait(0.1);
  Popup("One")->Owner()->SetActive(false);
  Wait(0.5);
  UIManager::ShowPopup("One");
  Wait(0.1);
  EXPECT_EQ(StateOf("One"), VisibilityState::Shown);
  Popup("One")->Hide(false);
  Wait(0.1);
  Popup("One")->Owner()->SetActive(false);
  Wait(0.5);
  Popup("One")->Owner()->SetActive(true);
  // No Wait before this: the closing that was cut off must be complete as soon as the object is
  // back on.
  ExpectGone("One");
}

TEST_F(PopupTest, ThoseOnTopStayAboveTheOthers) {
  AddPopup("Top", "DiaryPopup", R"(, "AlwaysOnTop": true)");
  AddPopup("Roof", "DiaryPopup", R"(, "AlwaysOnTop": true)");
  AddPopup("Home", "DiaryPopup", R"(, "IsScreen": true)");
  for (const char* name : {"Top", "Roof", "One", "Home", "Two"}) UIManager::ShowPopup(name);
  Wait(0.5);
  auto order = [] {
    std::string names;
    // From the lowest container to the highest; within one, a later child lies above. OnTop hangs
    // in Questions, not among the other popups.
    for (const char* container : {"Canvas/Popups/Screens", "Canvas/Popups/Normal", "Questions/OnTop"}) {
      for (const SceneObject* popup : Find(std::string("UI/") + container)->Children())
        names += popup->Name() + " ";
    }
    return names;
  };
  EXPECT_EQ(order(), "Home One Two Top Roof ");
  // Asking again moves a popup to the end of its own container only: One passes Two, Top passes
  // Roof, and Home stays below them all.
  UIManager::ShowPopup("One");
  UIManager::ShowPopup("Home");
  UIManager::ShowPopup("Top");
  EXPECT_EQ(order(), "Home Two One Roof Top ");
}

TEST_F(PopupTest, FaultsInTheDataAreNamed) {
  EXPECT_THROW(UIManager::ShowPopup("Nobody"), std::runtime_error);
  ASSERT_TRUE(Templates::AddText(
      R"({"name": "Still", "template": "PopupRoot", "components": [{"type": "DiaryPopup"},
    {"type": "UIPopupController", "ShowBehavior": {"Animation": {"Scale": {"Enabled": false}}}}]})",
      "test"));
  // Without a show animation the opening is refused with an error text; nothing is thrown, and the
  // state stays Hidden.
  UIManager::ShowPopup("Still");
  Wait(0.2);
  EXPECT_EQ(StateOf("Still"), VisibilityState::Hidden);
  ExpectedErrors = {
      "Not found popup in database: Nobody",
      "You are trying to SHOW the (Still) UIPopup, but you did not enable any SHOW animations. Enable at "
      "least one SHOW animation in order to fix this issue."};
}

// Message box -----------------------------------------------------------------------------------------------

class MessageBoxTest : public PopupTest {
protected:
  using Action = UIMessageBox::MessageBoxAction;
  using Type = UIMessageBox::MessageBoxType;
  // The handler's result decides whether the box closes. mayClose is copied, since the answer
  // comes after Ask has returned; the Wait lets the box finish opening, so that a tap meets it.
  void Ask(Type type, bool mayClose = true) {
    UIManager::ShowMessage("Confirm", "Sell it?", type, {Always, [this, mayClose](Action action) {
                                                           Answers.push_back(action);
                                                           return mayClose;
                                                         }});
    Wait(0.5);
  }
  std::vector<Action> Answers;
};

TEST_F(MessageBoxTest, HandsTheAnswerOnAndCloses) {
  struct Case {
    Type Buttons;
    const char* Set;
  };
  for (Case test : {Case{Type::OK_Cancel, "OKCancel"},
                    {Type::Yes_No, "YesNo"},
                    {Type::Confirm_Cancel, "ConfirmCancel"}}) {
    SCOPED_TRACE(test.Set);
    std::string buttons = std::string("MessageBox/Container/Panel/Buttons/") + test.Set;
    Answers.clear();
    Ask(test.Buttons);
    int sets = 0;
    for (const SceneObject* set : Find("MessageBox/Container/Panel/Buttons")->Children())
      sets += set->IsActive();
    // Just one set of buttons may be on, so none is left over from the question before.
    EXPECT_EQ(sets, 1);
    Tap(buttons + "/BtnYes");
    Wait(0.5);
    ExpectGone("MessageBox");
    Ask(test.Buttons);
    Tap(buttons + "/BtnNo");
    Wait(0.5);
    ExpectGone("MessageBox");
    EXPECT_THAT(Answers, ElementsAre(Action::Accept, Action::Deny));
  }
  EXPECT_EQ(Get<Label>("MessageBox/Container/Panel/Message")->Text(), "Sell it?");
}

TEST_F(MessageBoxTest, StaysOpenIfTheAnswerIsRefused) {
  Ask(Type::OK, false);
  Tap("MessageBox/Container/Panel/Buttons/OK/BtnOK");
  Wait(0.5);
  EXPECT_TRUE(UIManager::GetVisiblePopup("MessageBox"));
  EXPECT_THAT(Answers, ElementsAre(Action::Accept));
}

TEST_F(MessageBoxTest, TellsOfTheSavedGameOneAfterTheOther) {
  Ask(Type::OK);
  Store::AddNotice("First.");
  Store::AddNotice("Second.");
  // Both notices arrive while the question is open. They must neither replace it nor be lost, but
  // come in the order they were added, each after the box before it was closed.
  for (const char* text : {"Sell it?", "First.", "Second."}) {
    Wait(0.5);
    EXPECT_EQ(Get<Label>("MessageBox/Container/Panel/Message")->Text(), text);
    Tap("MessageBox/Container/Panel/Buttons/OK/BtnOK");
    Wait(0.5);
  }
  EXPECT_FALSE(UIManager::GetVisiblePopup("MessageBox"));
  EXPECT_FALSE(Application::IsQuitting());
}

TEST_F(MessageBoxTest, AnAnswerMayAskTheNextQuestion) {
  std::string answers;
  UIManager::ShowMessage("One", "", Type::Yes_No, {Always, [&](Action) {
                                                     UIManager::ShowMessage("Two", "", Type::Yes_No,
                                                                            {Always, [&](Action) {
                                                                               answers += "second";
                                                                               return true;
                                                                             }});
                                                     // The second question already holds the box here,
                                                     // yet the first handler still runs and uses what it
                                                     // captured. It returns false to keep the box open
                                                     // for that question.
                                                     answers += "first ";
                                                     return false;
                                                   }});
  Wait(0.5);
  // The second tap comes without a Wait and must meet the second question in the same box.
  for (int i = 0; i < 2; ++i) Tap("MessageBox/Container/Panel/Buttons/YesNo/BtnYes");
  Wait(0.5);
  EXPECT_EQ(answers, "first second");
}

TEST_F(MessageBoxTest, AQuestionThatAppearsMayAskTheNextOne) {
  std::string text(100, 'x');  // in memory of its own, which goes with the first question
  UIMessageBox::MessageBoxParam first;
  // The question is replaced while its own callback runs. The text is read after that, so Accept
  // means that the callback and its copy were kept alive until it ended.
  first.OnMessageBoxShow = {Always, [text, this] {
                              UIManager::ShowMessage("Two", "Next?", Type::OK, {});
                              Answers.push_back(text.size() == 100 ? Action::Accept : Action::Deny);
                            }};
  UIManager::ShowPopup("MessageBox", first);
  Wait(0.5);
  EXPECT_THAT(Answers, ElementsAre(Action::Accept));
}

}  // namespace Orvo::UI
