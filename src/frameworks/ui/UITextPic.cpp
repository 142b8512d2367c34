/*
 * Turns a text with icon names and links into tagged text for a label, then works out where
 * pictures and link boxes lie on the result. SetText() builds the output, gives it to the label
 * and only then calls Place(), because glyphs are matched by their byte position in that same
 * output. A changed rectangle repeats just the placing. Pictures come from a pool that grows as
 * needed.
 */
#include "frameworks/ui/UITextPic.h"

#include <fmt/format.h>

#include "engine/graphics/Renderer.h"
#include "frameworks/ui/TextEffects.h"

namespace Orvo::UI {

using namespace engine;

DESCRIBE(IconName) {
  FIELDS(name, sprite);
}
DESCRIBE(UITextPic) {
  FIELDS(_text, inspectorIconList, ImageScalingFactor, hyperlinkColor, imageOffset);
}

void UITextPic::OnWake() {
  _label = GetComponent<Label>();
  // A copy has those of its original.
  for (const SceneObject* child : Owner()->Children()) {
    // Joining the pool lets PictureAt() reuse them rather than add more.
    if (auto* image = child->GetComponent<Image>()) _imagesPool.emplace_back(image);
  }
  if (_text.empty() && _label) _text = _label->Text();
  SetText(_text);
}

void UITextPic::SetText(std::string text) {
  _text = std::move(text);
  // Before OnWake() the text is only stored; OnWake() then applies it.
  if (!_label) return;
  BuildOutputText();
  _label->SetText(_outputText);
  Place();
}

namespace {

void ReplaceAll(std::string& text, const std::string& what, const std::string& by) {
  // Goes on behind the inserted text: a quad tag contains the icon's own name, so searching it
  // again would never end. `what` must not be empty.
  for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += by.size()) {
    text.replace(at, what.size(), by);
  }
}

// A link with its target and its text, from `from` on: <a href=target>text</a>
struct Link {
  size_t begin = std::string::npos, end = 0;
  std::string_view target, text;
};
// The views point into `text`, which must outlive the Link. For "<a href=shop>shop</a>" from 0,
// the target runs from 8 to 12, the text from 13 to 17, and `end` is 21. Without a link, `begin`
// is npos.
Link FindLink(std::string_view text, size_t from) {
  constexpr std::string_view open = "<a href=", close = "</a>";
  for (size_t begin = from; (begin = text.find(open, begin)) != std::string_view::npos; ++begin) {
    size_t target = begin + open.size();
    size_t targetEnd = text.find_first_of("> \t\r\n\v\f", target);
    // An empty target or one broken by white space is no link; the search resumes one character
    // on.
    if (targetEnd == std::string_view::npos || targetEnd == target || text[targetEnd] != '>') continue;
    size_t textEnd = text.find(close, targetEnd + 1);
    if (textEnd == std::string_view::npos) return {};
    return {begin, textEnd + close.size(), text.substr(target, targetEnd - target),
            text.substr(targetEnd + 1, textEnd - targetEnd - 1)};
  }
  return {};
}

}  // namespace

void UITextPic::BuildOutputText() {
  std::string fixed = _text;
  int size = static_cast<int>(_label->Style().Size);
  for (const IconName& icon : inspectorIconList) {
    if (icon.name.empty()) continue;
    ReplaceAll(fixed, icon.name, fmt::format("<quad name={} size={} width=1 />", icon.name, size));
  }

  _outputText.clear();
  _hrefInfos.clear();
  _hrefSpans.clear();
  size_t cursor = 0;
  for (Link link = FindLink(fixed, 0); link.begin != std::string::npos; link = FindLink(fixed, cursor)) {
    _outputText.append(fixed, cursor, link.begin - cursor);
    _outputText += "<color=" + hyperlinkColor + ">";
    int start = CountCharacters(_outputText);
    // With blue links, "Get <a href=shop>shop</a>" puts "Get <color=blue>", 16 characters, before
    // the link's text, so its indexes run from 64 to 79.
    _hrefInfos.push_back(
        {4 * start, 4 * (start + CountCharacters(link.text)) - 1, std::string(link.target), {}});
    // Bytes rather than 16-bit units, to be compared with the glyphs' SourceIndex.
    _hrefSpans.push_back({_outputText.size(), _outputText.size() + link.text.size()});
    _outputText += link.text;
    _outputText += "</color>";
    cursor = link.end;
  }
  _outputText.append(fixed, cursor);
}

void UITextPic::Place() {
  if (!_label) return;
  const std::vector<TextLayout::Glyph>& glyphs = _label->Layout().Glyphs();
  PlacePictures(glyphs);
  FindLinkBoxes(glyphs);
}

Image* UITextPic::PictureAt(size_t index) {
  std::erase_if(_imagesPool, [](const Ref<Image>& image) { return !image; });
  if (index < _imagesPool.size()) return _imagesPool[index];
  auto* image = SceneObject::Create("Picture", Owner())->AddComponent<Image>();
  image->Owner()->SetLayer(Owner()->Layer());
  image->SetRaycastTarget(false);
  _imagesPool.emplace_back(image);
  return image;
}

// The text leaves room where icons stand; their pictures are put there.
void UITextPic::PlacePictures(const std::vector<TextLayout::Glyph>& glyphs) {
  constexpr float MiddleOfLine = 0.35f;  // of the font's size, above the base line
  size_t count = 0;
  for (const TextLayout::Glyph& glyph : glyphs) {
    if (glyph.Code != 0 || glyph.Picture) continue;
    std::string_view tag = std::string_view(_outputText).substr(static_cast<size_t>(glyph.SourceIndex));
    const engine::Sprite* sprite = nullptr;
    for (const IconName& icon : inspectorIconList) {
      // The space after the name keeps "gem" from matching a tag for "gems".
      if (!sprite && !icon.name.empty() && tag.starts_with("<quad name=" + icon.name + " "))
        sprite = icon.sprite;
    }

    Image* image = PictureAt(count++);
    if (sprite) image->SetSprite(sprite);
    image->SetEnabled(true);
    float size = ImageScalingFactor * _label->Style().Size;
    image->GetRect()->SetSizeDelta({size, size});
    // A glyph 40 wide and of size 40 has its middle 20 to the right and 14 up.
    Vector2 middle = glyph.Position + Vector2(glyph.Width * 0.5f, glyph.Size * MiddleOfLine);
    Vector2 center = GetRect()->LocalRect().Center();  // the pivot needn't be there
    image->Owner()->SetLocalPosition(center + middle + imageOffset);
  }

  // Pictures left over from a text with more icons are switched off but stay for reuse.
  for (; count < _imagesPool.size(); ++count) {
    if (_imagesPool[count]) _imagesPool[count]->SetEnabled(false);
  }
}

void UITextPic::FindLinkBoxes(const std::vector<TextLayout::Glyph>& glyphs) {
  for (size_t i = 0; i < _hrefInfos.size(); ++i) {
    std::vector<Rect>& boxes = _hrefInfos[i].boxes;
    boxes.clear();
    float lastX = 0;
    for (const TextLayout::Glyph& glyph : glyphs) {
      auto at = static_cast<size_t>(glyph.SourceIndex);
      if (at < _hrefSpans[i].begin || at >= _hrefSpans[i].end) continue;
      // Glyphs at x 10, 30 and then 10 again make two boxes, since a step to the left means a new
      // line.
      bool isNewLine = boxes.empty() || glyph.Position.x < lastX;
      lastX = glyph.Position.x;
      if (isNewLine) boxes.push_back({glyph.Position.x, glyph.Position.y, 0, glyph.Size});
      boxes.back().width = glyph.Position.x + glyph.Width - boxes.back().x;
    }
  }
}

}  // namespace Orvo::UI
