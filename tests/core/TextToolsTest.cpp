/*
 * Checks tag expansion, the word filter, text files and folder helpers. Tags and bad words are
 * registered first and then applied to whole texts, so the cases show where a match begins and
 * ends. The file tests write below the test's folder and compare either the raw bytes or the text
 * read back.
 */
#include "CoreTest.h"
#include "engine/data/Assets.h"
#include "frameworks/core/offered/FilesAndAssets.h"
#include "frameworks/core/offered/TextTools.h"

namespace Orvo {

using TextToolsTest = CoreTest;

TEST_F(TextToolsTest, ExpandsTags) {
  TextMarkup::Register("b", true, [](const TextMarkupToken& tag) { return "[" + tag.InnerText + "]"; });
  TextMarkup::Register("icon", false, [](const TextMarkupToken& tag) {
    // Attribute names ignore case, so ID finds id. That is also why Id and id in one tag count as
    // a repeat and throw below.
    const std::string* id = tag.Get("ID");
    return (id ? *id : "?") + ":" + std::to_string(tag.GetInteger("size", 32));
  });
  struct Case {
    std::string_view text, expanded;
  };
  // Inner text may not cross a line break and ends at the first closing tag, so an inner b stays
  // as text. Tags with an open quote or an unknown name are left as they were.
  const Case cases[] = {
      {"x <B>bold</b> y", "x [bold] y"},
      {"<b/><b />", "[][]"},
      {"<b>a\nb</b>", "<b>a\nb</b>"},
      {"<b><b>in</b></b>", "[<b>in]</b>"},
      {"<bold/> <b", "<bold/> <b"},
      {R"(<icon id="7" />)", "7:32"},
      {R"(<icon id = "a b" size="9"/>)", "a b:9"},
      {R"(<icon id="7>)", R"(<icon id="7>)"},
      {R"(<b><icon/></b>)", "[?:32]"},
      {"", ""},
  };
  for (const Case& c : cases) EXPECT_EQ(TextMarkup::Execute(c.text), c.expanded);
  EXPECT_THROW(TextMarkup::Execute(R"(<icon Id="1" id="2"/>)"), std::invalid_argument);
}

TEST_F(TextToolsTest, FindsBadWords) {
  EXPECT_EQ(BadWordExtension::FilterBadwords("ab"), "ab");
  BadWordExtension::Init({"ab", "a(b", "Đồ"});
  // Marks between the letters do not hide a word, but blanks do: a.b is found and a ( b is not.
  EXPECT_EQ(BadWordExtension::FilterBadwords("x a.b y"), "x *beep* y");
  // A word must begin where no letter stands before it, but letters may follow: abc is hit and cab
  // is not. The mark after B goes with the word.
  EXPECT_EQ(BadWordExtension::FilterBadwords("A--B! abc"), "*beep* *beep*c");
  EXPECT_EQ(BadWordExtension::FilterBadwords("a ( b"), "a ( b");
  // The bracket is taken as a plain character and not as part of a pattern.
  EXPECT_TRUE(BadWordExtension::IsContainBadwords("a(b"));
  EXPECT_TRUE(BadWordExtension::IsContainBadwords("đỒ"));
  EXPECT_FALSE(BadWordExtension::IsContainBadwords("cab"));
  EXPECT_FALSE(BadWordExtension::IsContainBadwords("Ứab"));

  EXPECT_TRUE(BadWordExtension::IsMatchAcceptChars("Đức 12"));
  EXPECT_FALSE(BadWordExtension::IsMatchAcceptChars("a#b"));
  EXPECT_TRUE(BadWordExtension::IsContainsSpecialCharacter("hello"));
  EXPECT_FALSE(BadWordExtension::IsContainsSpecialCharacter("hi!"));
}

TEST_F(TextToolsTest, SavesWholeTexts) {
  std::string path = folder + "/texts/hi.txt";
  FileSaving::Save(path, "Hi");
  // The file is UTF-16 with the low byte first: two bytes of mark, then two for each letter. The
  // length is given because the text holds zeros.
  EXPECT_EQ(engine::ReadFile(path), std::string("\xFF\xFEH\0i\0", 6));
  EXPECT_EQ(FileSaving::Load(folder + "/missing"), std::nullopt);
  const std::string text = "Đức 🐉";
  FileSaving::Save(path, text);
  EXPECT_EQ(FileSaving::Load(path), text);
  struct Case {
    std::string bytes, text;
  };
  // The marks at the start choose the encoding. The fourth begins with FF FE like UTF-16 and is
  // UTF-32 only by the two zeros after it, so the longer mark has to be tried first.
  const Case cases[] = {{"plain", "plain"},
                        {"\xEF\xBB\xBFmarked", "marked"},
                        {std::string("\xFE\xFF\0A", 4), "A"},
                        {std::string("\xFF\xFE\0\0A\0\0\0", 8), "A"},
                        {std::string("\xFF\xFE\0\xD8", 4), "\uFFFD"}};  // half a character
  for (const Case& c : cases) {
    engine::WriteFile(path, c.bytes);
    EXPECT_EQ(FileSaving::Load(path), c.text);
  }
}

TEST_F(TextToolsTest, TidiesFolders) {
  std::string top = folder + "/top";
  for (const char* file : {"/a.txt", "/below/deep/b.txt"}) engine::WriteFile(top + file, "x");
  // A file must fit both the pattern and the name, and folders below are searched as well.
  EXPECT_EQ(FileIOUtils::FindFileInDirectory(top, "*.txt", "b.txt"), top + "/below/deep/b.txt");
  EXPECT_FALSE(FileIOUtils::FindFileInDirectory(top, "*.png", "b.txt"));
  EXPECT_FALSE(FileIOUtils::FindFileInDirectory(top, "?.txt", "c.txt"));
  FileIOUtils::ClearFileInTopDirectory(top);
  EXPECT_FALSE(std::filesystem::exists(top + "/a.txt"));
  EXPECT_TRUE(std::filesystem::exists(top + "/below/deep/b.txt"));
  // Everything inside goes, folders too, but the folder itself stays.
  FileIOUtils::ClearDirectory(top);
  EXPECT_TRUE(std::filesystem::is_empty(top));
  FileIOUtils::ClearDirectory(folder + "/missing");
}

}  // namespace Orvo
