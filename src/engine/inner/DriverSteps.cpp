/*
 * Carries out the steps of scripted play: taps, keys, checks and changes to the running game. Each
 * row of the table `All` ties a step's name and help to an instance of the template `Call`, which
 * makes a short-lived `Steps` and runs one of its methods on the rest of the line. Those methods
 * cut words off with TakeWord, act through the driver, the input or the game, and tell success by
 * what they return; `answer` takes a reason or a result. Since a `Steps` keeps nothing, a running
 * film is reached through `filming`.
 */
#include "engine/inner/DriverSteps.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>

#include "engine/app/Device.h"
#include "engine/app/Driver.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/inner/SceneBuilder.h"
#include "engine/inner/SceneQuery.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/AudioSource.h"
#include "engine/time/Task.h"

namespace engine {

namespace {

// How long a step waits for what it needs to be there: an animation may still be bringing it.
constexpr double Patience = 3, LongPatience = 30;
constexpr double Frame = Driver::Frame;

// "2", "0.5s", "300ms", "5m", "8h", "3d".
std::optional<double> ParseDuration(std::string_view text) {
  // The order matters, as the first ending that fits decides. "300ms" must meet "ms" before "s",
  // or "300m" would be left, which is no number. The empty unit fits every text and so comes last:
  // "2" is two seconds.
  constexpr std::pair<std::string_view, double> units[] = {{"ms", 0.001}, {"s", 1},     {"m", 60},
                                                           {"h", 3600},   {"d", 86400}, {"", 1}};
  for (auto [unit, seconds] : units) {
    if (!text.ends_with(unit)) continue;
    std::optional<double> number = ParseDouble(text.substr(0, text.size() - unit.size()));
    // A bad number ends the search, so that a condition which happens to end in "s" or "m" isn't
    // taken for a time.
    return number ? std::optional(*number * seconds) : std::nullopt;
  }
  return std::nullopt;
}

// "540,960" in pixels, or "50%,50%" of the screen.
std::optional<Vector2> ParsePoint(std::string_view text) {
  // Anything but two parts is no point, which lets Place and Reach go on to look for an object of
  // that name.
  std::vector<std::string_view> parts = Split(text, ',');
  if (parts.size() != 2) return std::nullopt;
  Vector2 screen = Device::ScreenSize();
  auto read = [](std::string_view part, float all) -> std::optional<float> {
    bool isPart = part.ends_with('%');
    std::optional<float> number = ParseFloat(isPart ? part.substr(0, part.size() - 1) : part);
    // On a screen of 1080x1920, "50%,50%" gives 540,960. A part without the sign is taken as
    // pixels, and an unreadable one stays empty either way.
    return number && isPart ? std::optional(*number / 100 * all) : number;
  };
  std::optional<float> x = read(parts[0], screen.x), y = read(parts[1], screen.y);
  return x && y ? std::optional(Vector2{*x, *y}) : std::nullopt;
}

// The pictures that the step `film` is taking.
CancellationSource filming;

Task<> Film(Application& game, std::filesystem::path folder, int every) {
  // Taken once before the loop, so this film keeps listening to its own source after the step has
  // put a new one into `filming`.
  CancellationSource::Token end = filming.GetToken();
  for (int frame = 0;; ++frame) {
    co_await EndOfFrame();
    // Looked at after the wait, so that a film which was ended in the meantime saves no further
    // picture.
    if (*end) co_return;
    if (frame % every != 0) continue;
    // Numbered by picture and not by frame: with `every` at 3, the frames 0, 3 and 6 become 00000,
    // 00001 and 00002, without gaps.
    const std::string file = (folder / fmt::format("{:05}.png", frame / every)).string();
    if (!game.SavePicture(file)) co_return Log::Error("film: nothing is drawn, or no place for " + file);
  }
}

struct Steps {
  Driver& driver;
  Application& game;

  // Whatever reads as a time is waited for; only the rest is tried as a condition. If that doesn't
  // hold in time, `answer` keeps the reason from the last try.
  bool Wait(std::string_view text, std::string& answer) {
    if (std::optional<double> seconds = ParseDuration(text)) {
      driver.Wait(*seconds);
      return true;
    }
    bool holds = driver.WaitUntil([&] { return SceneQuery::Check(text, answer); }, LongPatience);
    if (holds) answer.clear();  // it says why it didn't hold before
    return holds;
  }
  bool Frames(std::string_view text, std::string& answer) {
    std::optional<int> count = ParseInt(text);
    if (!count) return Refuse(answer, "how many?");
    // Zero or less plays nothing and still counts as success.
    for (int i = 0; i < *count; ++i) game.StepFor(Frame, Frame);
    return true;
  }

  bool Tap(std::string_view text, std::string& answer) { return Press(text, 0.08, answer); }
  bool Hold(std::string_view text, std::string& answer) {
    std::string_view place = TakeWord(text);
    // One second if no time is given or it can't be read.
    return Press(place, ParseDuration(text).value_or(1), answer);
  }
  bool Carry(std::string_view text, std::string& answer) {
    std::string_view from = TakeWord(text), to = TakeWord(text);
    // The word "to" between the places may be left out.
    if (to == "to") to = TakeWord(text);
    // The start has to be reachable, and Reach may wait for it. If it fails, the end isn't looked
    // up, so the reason for the start isn't overwritten.
    std::optional<Vector2> start = Reach(from, answer);
    // Where it goes may lie under something, or move away once the drag begins.
    std::optional<Vector2> end = start ? Place(to, answer) : std::nullopt;
    if (!end) return false;
    driver.Carry(*start, *end, ParseDuration(text).value_or(0.5));
    return true;
  }
  bool Drop(std::string_view text, std::string& answer) {
    driver.Wait(0.1);
    // Lets go wherever the pointer is by now, so nothing has to be handed over from the step that
    // carried it there.
    driver.Drop(Input::MousePosition());
    return true;
  }
  // If Carry fails it hasn't moved anything yet, so there is nothing to let go of and Drop is left
  // out.
  bool Drag(std::string_view text, std::string& answer) { return Carry(text, answer) && Drop("", answer); }
  bool Swipe(std::string_view text, std::string& answer) {
    std::optional<Vector2> start = Reach(TakeWord(text), answer);
    if (!start) return false;
    std::string_view way = TakeWord(text);
    // An unknown word gives no direction at all, which is refused below.
    Vector2 direction = way == "left"    ? Vector2{-1, 0}
                        : way == "right" ? Vector2{1, 0}
                        : way == "up"    ? Vector2{0, 1}
                        : way == "down"  ? Vector2{0, -1}
                                         : Vector2{};
    if (direction == Vector2{}) return Refuse(answer, "left, right, up or down?");
    // Without a length it is two fifths of the screen's width, also for up and down: 432 pixels at
    // a width of 1080.
    float length = ParseFloat(text).value_or(Device::ScreenSize().x * 0.4f);
    driver.Drag(*start, *start + direction * length, 0.15, 0);
    return true;
  }
  bool Pinch(std::string_view text, std::string& answer) {
    std::optional<Vector2> middle = Reach(TakeWord(text), answer);
    if (!middle) return false;
    std::optional<float> factor = ParseFloat(TakeWord(text));
    if (!factor || *factor <= 0) return Refuse(answer, "how much larger?");
    // Each finger begins this far from the middle: 162 pixels on a screen 1080 wide. A factor of 2
    // takes it to 324.
    float turn = ParseFloat(text).value_or(0), reach = Device::ScreenSize().x * 0.15f;
    constexpr int Frames = 24;
    // Touches begin at 0, move from 1 to 24 and end at 25. The last two share a part of 1, so the
    // fingers are lifted just where the last move brought them.
    for (int i = 0; i <= Frames + 1; ++i) {
      float part = std::min(static_cast<float>(i) / Frames, 1.0f);
      // One matrix turns and spreads both fingers around the middle, so they stay opposite each
      // other. With a factor of 2, step 12 has them at 1.5 times the first distance.
      Matrix spread = Matrix::FromTransform(*middle, turn * part, Vector2(1, 1) * Lerp(1.0f, *factor, part));
      TouchPhase phase = i == 0 ? TouchPhase::Began : i > Frames ? TouchPhase::Ended : TouchPhase::Moved;
      Input::AddTouch(0, phase, spread.Apply({-reach, 0}));
      Input::AddTouch(1, phase, spread.Apply({reach, 0}));
      game.StepFor(Frame, Frame);
    }
    return true;
  }
  bool Scroll(std::string_view text, std::string& answer) {
    std::optional<Vector2> place = Reach(TakeWord(text), answer);
    std::optional<float> notches = ParseFloat(text);
    if (!place) return false;
    if (!notches) return Refuse(answer, "how far? Below 0 is down");
    // The pointer goes there first, so that the scrolling in the same frame meets what lies at
    // that place.
    Input::AddMouseMove(*place);
    Input::AddScroll({0, *notches});
    game.StepFor(Frame, Frame);
    return true;
  }
  bool Key(std::string_view text, std::string&) {
    std::string_view key = TakeWord(text);
    Input::AddKey(key, true);
    // The key stays down while this time passes, 0.05 seconds unless told otherwise.
    driver.Wait(ParseDuration(text).value_or(0.05));
    Input::AddKey(key, false);
    // Gives the game a frame in which it sees the key released before the next step begins.
    game.StepFor(Frame, Frame);
    return true;
  }
  bool Type(std::string_view text, std::string&) {
    // The whole rest of the line is typed, with its spaces and quotes, as no word is cut off.
    Input::AddText(text);
    game.StepFor(Frame, Frame);
    return true;
  }

  bool Call(std::string_view text, std::string& answer) {
    const MethodCall call(text);
    SceneObject* object = SceneQuery::Find(call.Path, answer);
    if (!object) return false;
    Component* component = call.AnswerOn(object);
    if (!component) {
      // Gathers the methods of all components on the object, so that a misspelt name can be
      // answered with a similar one.
      std::vector<std::string_view> names;
      for (const Component* part : object->Components()) {
        for (const Method& method : part->GetType().Methods) names.push_back(method.Name);
      }
      return Refuse(answer, fmt::format("\"{}\" has no method \"{}\"{}", call.Path, call.Method,
                                        DidYouMean(call.Method, names)));
    }
    // Relies on AnswerOn having picked a component that has this method; the result of FindMethod
    // isn't checked again.
    component->GetType().FindMethod(call.Method)->Call(component, {call.Argument, {}});
    game.StepFor(Frame, Frame);
    return true;
  }
  // Looks once and doesn't wait, while Wait repeats the same check for up to 30 seconds.
  bool Expect(std::string_view text, std::string& answer) { return SceneQuery::Check(text, answer); }
  bool Print(std::string_view text, std::string& answer) {
    JsonValue value;
    if (!SceneQuery::Read(text, value, answer)) return false;
    // Text is shown without its JSON quotes, objects and lists are indented by two, and other
    // values stay on one line.
    answer = value.is_string() ? value.get<std::string>() : value.dump(value.is_structured() ? 2 : -1);
    return true;
  }
  bool Tree(std::string_view text, std::string& answer) {
    // No name means the whole scene, so a missing object is a failure only if a name was given.
    SceneObject* top = text.empty() ? nullptr : SceneQuery::Find(text, answer);
    if (!top && !text.empty()) return false;
    answer = SceneQuery::Tree(top);
    return true;
  }
  bool Picture(std::string_view text, std::string& answer) {
    std::filesystem::path file(text.empty() ? "picture.png" : text);
    if (file.extension().empty()) file += ".png";
    std::error_code ignored;
    // An error here needs no answer of its own: if the folder is missing, saving fails below and
    // that is reported.
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path(), ignored);
    if (!game.SavePicture(file.string()))
      return Refuse(answer, "nothing is drawn, or the file can't be written");
    answer = std::filesystem::absolute(file, ignored).string();
    return true;
  }

  bool Film(std::string_view text, std::string& answer) {
    // The old source is swapped for a fresh one before it is cancelled. Cancelling it in place
    // would leave the next film with a token that has already ended.
    std::exchange(filming, {}).Cancel();
    std::filesystem::path folder(TakeWord(text));
    if (folder.empty()) return true;
    std::error_code problem;
    std::filesystem::create_directories(folder, problem);
    if (problem) return Refuse(answer, problem.message());
    // The method hides the function of the same name, hence the namespace. At least 1, because the
    // film takes the remainder by this number and 0 would divide by zero.
    engine::Film(game, folder, std::max(ParseInt(text).value_or(1), 1));
    return true;
  }

  bool Record(std::string_view text, std::string& answer) {
    // A recording that is under way ends first, whether or not another one follows.
    Audio::StopRecording();
    if (text.empty()) return true;
    std::error_code ignored;
    std::filesystem::create_directories(text, ignored);
    return Audio::Record(text) ||
           Refuse(answer, "only without a window, and into a folder that can be written");
  }

  bool Screen(std::string_view text, std::string& answer) {
    std::vector<std::string_view> size = Split(TakeWord(text), 'x');
    std::optional<int> width = ParseInt(size[0]),
                       height = size.size() == 2 ? ParseInt(size[1]) : std::nullopt;
    // Both sides must be there and lie between 16 and 8192 pixels; a text such as "1080" has only
    // one part and is refused too.
    if (!width || !height || *width < 16 || *height < 16 || *width > 8192 || *height > 8192) {
      return Refuse(answer, "which size? 1080x1920, maybe with \"notch\" behind it");
    }
    Vector2 pixels{static_cast<float>(*width), static_cast<float>(*height)};
    // As much as a phone with rounded corners, a camera and a swipe bar takes.
    Rect safe{0, pixels.y * 0.02f, pixels.x, pixels.y * 0.94f};
    // Any word other than "notch" is passed over and gives an empty safe area.
    game.SetScreen(pixels, text == "notch" ? safe : Rect());
    game.StepFor(2 * Frame, Frame);
    return true;
  }
  bool Scene(std::string_view text, std::string& answer) {
    if (!Scenes::Exists(text)) return Refuse(answer, "there is no such scene");
    Scenes::Load(text);
    game.StepFor(2 * Frame, Frame);
    return true;
  }
  bool Speed(std::string_view text, std::string& answer) {
    std::optional<double> pace = ParseDouble(text);
    if (!pace) return Refuse(answer, "how many times as fast?");
    game.SetPace(*pace);
    return true;
  }
  bool Seed(std::string_view text, std::string& answer) {
    std::optional<int64_t> seed = ParseInt64(text);
    if (!seed) return Refuse(answer, "which number?");
    // Negative numbers are welcome as well: they wrap around, so -1 becomes the largest unsigned
    // number, and the same text gives the same seed.
    Random::Shared().Seed(static_cast<uint64_t>(*seed));
    return true;
  }
  bool Pause(std::string_view, std::string&) {
    game.Pause();
    return true;
  }
  bool Resume(std::string_view, std::string&) {
    game.Resume();
    game.StepFor(Frame, Frame);
    return true;
  }
  bool Away(std::string_view text, std::string& answer) {
    std::optional<double> seconds = ParseDuration(text);
    // Refused before anything is paused, so a bad time leaves the game running as it was.
    if (!seconds) return Refuse(answer, "how long? 8h");
    game.Pause();
    // Must lie between pausing and resuming, so that the game finds this time gone by when it
    // comes back.
    game.LetTimePass(*seconds);
    return Resume({}, answer);
  }
  bool Kill(std::string_view text, std::string&) {
    // A missing or unreadable time counts as 0. The clock moves on before the kill, so the later
    // time already holds when the game starts again.
    game.LetTimePass(ParseDuration(text).value_or(0));
    game.Kill();
    game.StepFor(Frame, Frame);
    return true;
  }
  bool Quit(std::string_view, std::string&) {
    Application::Quit();
    return true;
  }

  // Where it is, be it covered or not.
  static std::optional<Vector2> Place(std::string_view place, std::string& answer) {
    // Coordinates go before names. An object gives the centre of its place, without a check
    // whether something covers it.
    if (std::optional<Vector2> point = ParsePoint(place)) return point;
    SceneObject* object = SceneQuery::Find(place, answer);
    return object ? std::optional(SceneQuery::PlaceOf(object).Center()) : std::nullopt;
  }
  // Where a finger reaches it.
  std::optional<Vector2> Reach(std::string_view place, std::string& answer) {
    // Coordinates are used at once, neither waited for nor checked for being covered.
    std::optional<Vector2> point = ParsePoint(place);
    if (point) return point;
    auto reach = [&] {
      // Looked up anew in every try, because the object may only appear, or be replaced, while the
      // game runs on.
      SceneObject* object = SceneQuery::Find(place, answer);
      point = object ? SceneQuery::PointOn(object, answer) : std::nullopt;
      return point.has_value();
    };
    // Earlier tries may have left a reason behind, which no longer applies after success. After
    // failure it stays for the caller.
    if (driver.WaitUntil(reach, Patience)) answer.clear();
    return point;
  }
  bool Press(std::string_view place, double seconds, std::string& answer) {
    std::optional<Vector2> point = Reach(place, answer);
    if (point) driver.TapAt(*point, seconds);
    return point.has_value();
  }
};

// Makes a plain function of each method, as the table's function pointers can't hold a pointer to
// a member. The method is part of the type, so nothing is stored.
template <auto Method>
bool Call(Driver& driver, Application& game, std::string_view arguments, std::string& answer) {
  return (Steps{driver, game}.*Method)(arguments, answer);
}

// The help of some rows reads on from the row before, as with "carry" and "drop" or "pause",
// "resume" and "away", so these have to stay together.
constexpr DriverStep All[] = {
    {"wait", "SECONDS | CONDITION", "lets time pass, or waits until something holds (30 s at most)",
     &Call<&Steps::Wait>},
    {"frames", "N", "plays so many single frames", &Call<&Steps::Frames>},
    {"tap", "PLACE", "as soon as it can be reached (3 s at most)", &Call<&Steps::Tap>},
    {"hold", "PLACE [SECONDS]", "keeps a finger on it", &Call<&Steps::Hold>},
    {"drag", "PLACE [to] PLACE [SECONDS]", "moves a finger and lets go", &Call<&Steps::Drag>},
    {"carry", "PLACE [to] PLACE [SECONDS]", "a drag that doesn't let go...", &Call<&Steps::Carry>},
    {"drop", "", "...until here", &Call<&Steps::Drop>},
    {"swipe", "PLACE left|right|up|down [PIXELS]", "lets go while it moves", &Call<&Steps::Swipe>},
    {"pinch", "PLACE FACTOR [DEGREES]", "two fingers spread, close or turn", &Call<&Steps::Pinch>},
    {"scroll", "PLACE NOTCHES", "with the mouse wheel; below 0 is down", &Call<&Steps::Scroll>},
    {"key", "NAME [SECONDS]", "such as K, 1, Space, Return, Escape", &Call<&Steps::Key>},
    {"type", "TEXT", "into the field that was tapped", &Call<&Steps::Type>},
    {"call", "OBJECT.METHOD[(ARGUMENT)]", "what a button in a scene can call", &Call<&Steps::Call>},
    {"expect", "CONDITION", "fails unless it holds now", &Call<&Steps::Expect>},
    {"print", "VALUE", "an object with its components' fields, one of them, errors, scene or stats",
     &Call<&Steps::Print>},
    {"tree", "[NAME]", "what is in the scene, or below an object", &Call<&Steps::Tree>},
    {"picture", "FILE", "saves what the screen shows as PNG", &Call<&Steps::Picture>},
    {"film", "[FOLDER [N]]", "saves a picture of every frame, or every Nth, until the next \"film\"",
     &Call<&Steps::Film>},
    {"record", "[FOLDER]", "writes what would be heard; without a folder it ends", &Call<&Steps::Record>},
    {"screen", "WIDTHxHEIGHT [notch]", "goes on as on such a phone", &Call<&Steps::Screen>},
    {"scene", "NAME", "goes to another scene", &Call<&Steps::Scene>},
    {"speed", "N", "how many times as fast the window shows the game", &Call<&Steps::Speed>},
    {"seed", "N", "the same luck every time", &Call<&Steps::Seed>},
    {"pause", "", "the phone shows something else...", &Call<&Steps::Pause>},
    {"resume", "", "...and the game again", &Call<&Steps::Resume>},
    {"away", "TIME", "both, with so much time between: 90s, 5m, 8h, 3d", &Call<&Steps::Away>},
    {"kill", "[TIME]", "kills the game and starts it again that much later", &Call<&Steps::Kill>},
    {"quit", "", "ends the game", &Call<&Steps::Quit>},
};

}  // namespace

std::span<const DriverStep> DriverSteps() {
  // The table is constant and lasts as long as the program, so the span can be kept.
  return All;
}

// Cuts the first word off; quotes hold words together.
std::string_view TakeWord(std::string_view& text) {
  text = Trim(text);
  bool quoted = false;
  std::size_t end = 0;
  // Each quote switches between inside and outside, and only a space outside ends the word. From
  // `"Play Button" 2s` comes `"Play Button"`, quotes included, and `2s` is left. A quote that is
  // never closed takes all the rest, and an empty text gives an empty word.
  for (; end < text.size() && (quoted || text[end] != ' '); ++end) quoted ^= text[end] == '"';
  std::string_view word = text.substr(0, end);
  text = Trim(text.substr(end));
  return word;
}

}  // namespace engine
