/*
 * Tests how assets are found below a root folder, with and without a files.txt, and that
 * WriteFiles replaces several files together or not at all. Both tests work in a temporary folder
 * with the process id in its name, so that runs side by side don't meet, and remove it at the end.
 */
#include "engine/data/Assets.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>

namespace engine {

using testing::ElementsAre;

// A phone's package can be read but not looked through: its list says what is there.
TEST(AssetsTest, APackageIsKnownByItsList) {
  std::string folder = testing::TempDir() + "assets-" + std::to_string(getpid());
  for (const char* file : {"common/sprites/a.svg", "game/sprites/ui/b.svg", "game/sprites2/c.svg"}) {
    WriteFile(folder + "/" + file, file);
  }
  Assets::SetRoot(folder);
  EXPECT_THAT(Assets::List("sprites", ".svg"), ElementsAre("a", "ui/b"));
  EXPECT_EQ(Assets::Find("sprites/d.svg"), "");

  // From here the list counts and not the folder: ui/b.svg exists but isn't listed, so it is gone,
  // while d.svg is listed but was never written, so Find names it and ReadText fails.
  WriteFile(folder + "/files.txt", "common/sprites/a.svg\r\ngame/sprites/d.svg\ngame/sprites2/c.svg\n");
  Assets::SetRoot(folder);
  EXPECT_THAT(Assets::List("sprites", ".svg"), ElementsAre("a", "d"));
  EXPECT_EQ(Assets::Find("sprites/d.svg"), folder + "/game/sprites/d.svg");
  EXPECT_EQ(Assets::ReadText("sprites/a.svg"), "common/sprites/a.svg");
  EXPECT_EQ(Assets::ReadText("sprites/d.svg"), std::nullopt) << "not there after all";
  Assets::SetRoot({});
  std::filesystem::remove_all(folder);
}

TEST(AssetsTest, FilesThatBelongTogetherAreReplacedTogether) {
  std::string folder = testing::TempDir() + "together-" + std::to_string(getpid());
  EXPECT_TRUE(WriteFiles({{folder + "/a", "1"}, {folder + "/b", "1"}}));
  // b is a file, so nothing can be written below it, and a has to keep its old text.
  EXPECT_FALSE(WriteFiles({{folder + "/a", "2"}, {folder + "/b/below a file", "2"}}));
  EXPECT_EQ(ReadFile(folder + "/a"), "1");
  std::filesystem::permissions(folder + "/b", std::filesystem::perms::owner_read);
  EXPECT_FALSE(WriteFiles({{folder + "/a", "2"}, {folder + "/b", "2"}})) << "one is protected";
  EXPECT_EQ(ReadFile(folder + "/a"), "1");
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 2) << "no drafts are left";
  std::filesystem::remove_all(folder);
}

}  // namespace engine
