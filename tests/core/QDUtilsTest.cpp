/*
 * Calls the QDUtils helpers with small inputs and compares exact results, from reading table cells
 * and writing short texts to ids, colours, shapes and scene objects. Most are plain functions of
 * their arguments, so the cases sit at the edges: empty parts, excluded bounds, letters of several
 * bytes. Where bad input has a fallback value, the log is checked as well; elsewhere an exception
 * is expected. Destroyed objects and running tasks need frames or time to pass before their
 * outcome can be seen.
 */
#include "frameworks/core/offered/SceneUtils.h"

#include <set>

#include "CoreTest.h"
#include "engine/app/Device.h"
#include "engine/graphics/SpriteRenderer.h"
#include "frameworks/core/offered/TextTools.h"

namespace Orvo {

using engine::Color;
using engine::SceneObject;
using engine::Vector2;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

using QDUtilsTest = CoreTest;

TEST_F(QDUtilsTest, ReadsCompactCells) {
  // Empty parts are dropped, but blanks inside a part are kept.
  EXPECT_THAT(QDUtils::ParseStringToList(";a;; b;"), ElementsAre("a", " b"));
  EXPECT_THAT(QDUtils::ParseStringToList(""), IsEmpty());
  // Parts that are no number are skipped, while a leading blank or plus sign is accepted.
  EXPECT_THAT(QDUtils::ParseStringToListInt("1_x_ +2__-3"), ElementsAre(1, 2, -3));
  // A pair needs a number on both sides and exactly two parts, so x_5 and 2_20_3 are skipped. For
  // a repeated key the last value counts: 1 gives 11.
  EXPECT_THAT(QDUtils::ParseStringToDicInt("1_10;;x_5;2_20_3;1_11"), ElementsAre(Pair(1, 11)));
  EXPECT_THAT(QDUtils::ParseStringToDicInt_Float("3_0.5"), ElementsAre(Pair(3, 0.5f)));
  // Here the place of a part is its key, so the empty one in the middle must stay, or b would move
  // from 2 to 1.
  EXPECT_THAT(QDUtils::ParseRewardPerTurn("a||b"), ElementsAre(Pair(0, "a"), Pair(1, ""), Pair(2, "b")));
}

TEST_F(QDUtilsTest, WritesShortTexts) {
  EXPECT_EQ(QDUtils::SecondsToHMS(59), "00:59");
  EXPECT_EQ(QDUtils::SecondsToHMS(3605), "01:00:05");
  // This form leaves out parts that are zero and ends each part with a blank.
  EXPECT_EQ(QDUtils::SecondsToHMS(3600, 1), "1h ");
  EXPECT_EQ(QDUtils::SecondsToHMS(61, 1), "1m 1s ");
  EXPECT_EQ(QDUtils::MinutesToDHM(0), "0m ");
  // The minutes are written even when they are 0, but the 0 hours between are left out.
  EXPECT_EQ(QDUtils::MinutesToDHM(1440), "1d 0m ");
  EXPECT_EQ(QDUtils::MinutesToDHM(90, "{0}/{1}/{2}"), "0/1/30");
  // Eight letters are cut to four and three dots. Seven stay whole, as cutting them would save no
  // room.
  EXPECT_EQ(QDUtils::CropString("abcdefgh", 4), "abcd...");
  EXPECT_EQ(QDUtils::CropString("abcdefg", 4), "abcdefg");
  // Length is counted in letters, not bytes: Đ and ứ take several bytes each in UTF-8 and must not
  // be split.
  EXPECT_EQ(QDUtils::CropString("Đức Đức Đức", 3), "Đức...");
  EXPECT_EQ(QDUtils::ReverseString("Đức"), "cứĐ");
}

TEST_F(QDUtilsTest, MakesIds) {
  EXPECT_EQ(QDUtils::MD5Sum(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(QDUtils::MD5Sum("The quick brown fox jumps over the lazy dog"),
            "9e107d9d372bb6826bd81d3542a419d6");
  // 64 bytes fill one MD5 block exactly, so the padding has to go into a second one.
  EXPECT_EQ(QDUtils::MD5Sum(std::string(64, 'a')), "014842d480b571495a4a0363793f7367");
  EXPECT_THAT(QDUtils::CreatLongUID(),
              testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
  // 128 bits at 6 bits a letter need 22 letters.
  EXPECT_THAT(QDUtils::CreatShortUID(), testing::MatchesRegex("[-_0-9A-Za-z]{22}"));
  EXPECT_NE(QDUtils::CreatLongUID(), QDUtils::CreatLongUID());
  auto ofSeed = [](uint64_t seed) { return engine::Random::Fix(seed), QDUtils::CreatLongUID(); };
  EXPECT_EQ(ofSeed(5), ofSeed(5)) << "a fixed run repeats its ids too";
}

TEST_F(QDUtilsTest, DrawsWithinItsBounds) {
  std::set<int> drawn;
  // The upper bound is left out: 6 is never drawn, and 200 draws are plenty to meet 3, 4 and 5.
  for (int i = 0; i < 200; ++i) drawn.insert(QDUtils::RandomInt(3, 6));
  EXPECT_THAT(drawn, ElementsAre(3, 4, 5));
  EXPECT_EQ(QDUtils::RandomInt(0), 0);
  EXPECT_EQ(QDUtils::RandomInt(4, 4), 4);
  EXPECT_THROW(QDUtils::RandomInt(-1), std::invalid_argument);
  // Bounds in the wrong order give the first of them.
  EXPECT_EQ(QDUtils::GetRandomFormDistance(9, 3), 9);
  EXPECT_EQ(QDUtils::GetRandomFormDistance("5 - 6"), 5);
  EXPECT_EQ(QDUtils::GetRandomFormDistance("7to8", {"to"}), 7);
  EXPECT_THAT(log, IsEmpty());
  // Without a separator there is no range: the result is 0, with one line in the log.
  EXPECT_EQ(QDUtils::GetRandomFormDistance("7"), 0);
  EXPECT_EQ(log.size(), 1u);

  std::set<std::vector<int>> orders;
  // Three items have six orders, and 300 shuffles make it very unlikely that one is missed.
  for (int i = 0; i < 300; ++i) {
    std::vector<int> list{1, 2, 3};
    QDUtils::ShuffleList(list);
    orders.insert(list);
  }
  EXPECT_EQ(orders.size(), 6u);
  std::vector<int> list{2, 5, 1, 4};
  QDUtils::BubbleSort(list, std::greater());
  EXPECT_THAT(list, ElementsAre(5, 4, 2, 1));
}

TEST_F(QDUtilsTest, TurnsColoursIntoNumbers) {
  EXPECT_EQ(QDUtils::HexToColor("#00ff00"), Color(0, 1, 0, 1));
  EXPECT_EQ(QDUtils::HexToColor("00FF00", 0), Color(0, 1, 0, 0));
  // 0.5 * 255 = 127.5 is rounded up to 128, which is 80 in hex. The alpha of 0.1 is left out.
  EXPECT_EQ(QDUtils::ColorToHex({1, 0.5f, 0, 0.1f}), "#FF8000");
  EXPECT_EQ(QDUtils::ColorToInt({1, 0.5f, 0, 0.1f}), 0xFF8000);
  // The short form with three digits is not read: the result is white, and the second log entry is
  // the text itself.
  EXPECT_EQ(QDUtils::HexToColor("#0F0"), Color::White);
  EXPECT_THAT(log, ElementsAre(testing::_, "#0F0"));
  EXPECT_THROW(QDUtils::HexToInt("xyz"), std::invalid_argument);
  log.clear();
  // The number is filled up to six digits, so FF is blue. The text made on the way is logged.
  EXPECT_EQ(QDUtils::IntToColor(0xFF), Color(0, 0, 1, 1));
  EXPECT_THAT(log, ElementsAre("#0000FF"));
}

TEST_F(QDUtilsTest, MeasuresShapes) {
  const Vector2 square[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
  EXPECT_TRUE(QDUtils::PolyContainsPoint(square, {0.5f, 0.5f}));
  // The right edge belongs to the square and the left one does not, so squares side by side do not
  // both claim a point between them.
  EXPECT_TRUE(QDUtils::PolyContainsPoint(square, {1, 0.5f}));
  EXPECT_FALSE(QDUtils::PolyContainsPoint(square, {0, 0.5f}));
  EXPECT_FALSE(QDUtils::PolyContainsPoint({}, {0, 0}));
  EXPECT_TRUE(QDUtils::IsEqualFloat(1, 1.005f));
  EXPECT_FALSE(QDUtils::IsEqualFloat(1, 1.02f));
  EXPECT_TRUE(QDUtils::IsInLayerMask(5, 1 << 5));
}

TEST_F(QDUtilsTest, WalksTheHierarchy) {
  SceneObject* root = SceneObject::Create("Root");
  SceneObject* near = QDUtils::AddChild(root, "A");
  SceneObject* deep = QDUtils::AddChild(QDUtils::AddChild(near, "B"), "C");
  SceneObject* direct = QDUtils::AddChild(root, "C");
  // A direct child is found before a deeper one of the same name, even though the branch of A
  // comes first.
  EXPECT_EQ(QDUtils::FindChildWithName("C", root), direct);
  EXPECT_EQ(QDUtils::FindChildWithName("C", near), deep);
  EXPECT_EQ(QDUtils::FindChildWithName("c", root), nullptr);
  EXPECT_EQ(QDUtils::GetFullPath(deep), "/Root/A/B/C");
  EXPECT_EQ(QDUtils::GetFullPath(nullptr), "");

  deep->AddComponent<engine::SpriteRenderer>();
  // Only objects with a sprite renderer change here, so A keeps layer 0. SetLayerRecursively below
  // reaches switched-off branches too.
  QDUtils::SetSpriteLayerRecursively(root, 7);
  EXPECT_EQ(deep->Layer(), 7);
  EXPECT_EQ(near->Layer(), 0);
  near->SetActive(false);
  QDUtils::SetLayerRecursively(root, 3);
  EXPECT_EQ(deep->Layer(), 3);

  engine::Ref<SceneObject> gone = deep;
  QDUtils::DestroyAllChild(root);
  EXPECT_EQ(root->ChildCount(), 0);
  // The children leave the parent at once but live until the frame has run.
  EXPECT_TRUE(gone);
  RunFrame();
  EXPECT_FALSE(gone);
}

TEST_F(QDUtilsTest, ClonesStandStraight) {
  SceneObject* original = SceneObject::Create("Item");
  original->SetLocalScale(3);
  original->SetLocalRotation(40);
  SceneObject* parent = SceneObject::Create("Parent");
  parent->SetPosition({5, 5});
  // The position counts from the parent, and the original's scale of 3 and rotation of 40 are not
  // taken over.
  SceneObject* clone = QDUtils::InstantiateObject(original, parent, {1, 2});
  EXPECT_EQ(clone->LocalPosition(), engine::Vector3(1, 2));
  EXPECT_EQ(clone->LocalScale(), engine::Vector3(1, 1, 1));
  EXPECT_EQ(clone->LocalRotation(), 0);
  EXPECT_EQ(QDUtils::InstantiateObject<SceneObject>(nullptr, parent), nullptr);

  auto* renderer = original->AddComponent<engine::SpriteRenderer>();
  std::vector<engine::SpriteRenderer*> pool;
  EXPECT_EQ(QDUtils::SetupUIPool(renderer, pool, parent, 3).size(), 3u);
  // The pool keeps its three objects. Asking for one returns the first and switches off the
  // others.
  EXPECT_EQ(QDUtils::SetupUIPool(renderer, pool, parent, 1), std::vector{pool[0]});
  EXPECT_FALSE(pool[2]->Owner()->IsActive());
}

// It fails only after the wait, so the error comes from a task already under way.
engine::Task<> Work(float seconds, bool fails = false) {
  co_await engine::Delay(seconds);
  if (fails) throw std::runtime_error("broken");
}

TEST_F(QDUtilsTest, ReportsWhileTasksRun) {
  int reports = 0;
  auto count = [&](const std::vector<engine::Task<>>& tasks) { reports += static_cast<int>(tasks.size()); };
  engine::Task<> all = QDUtils::WhenAllEx({Work(0.05f), Work(0.55f)}, {engine::Always, count});
  RunFor(1);
  EXPECT_EQ(all.Status(), engine::TaskStatus::Succeeded);
  // Each report lists both tasks, even after the short one has ended. Five reports fit one every
  // 0.1 seconds until 0.55.
  EXPECT_EQ(reports, 2 * 5);
  engine::Task<> failing = QDUtils::WhenAllEx({Work(0.2f, true), Work(5)}, {engine::Always, count});
  // The other task would take 5 seconds, so the failure ends the whole without waiting for it.
  RunFor(0.5);
  EXPECT_EQ(failing.Status(), engine::TaskStatus::Faulted);
  EXPECT_THROW(failing.Result(), std::runtime_error);
}

}  // namespace Orvo
