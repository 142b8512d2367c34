#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/graphics/TextLayout.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Orvo::UI {

// A word that stands for a picture.
struct IconName {
  std::string name;
  const engine::Sprite* sprite = nullptr;
  DESCRIBED(IconName)
};

// Where a link stands in the text. Its indexes count four corners for each character, tags included.
struct HrefInfo {
  int startIndex = 0, endIndex = 0;
  std::string name;                 // its target
  std::vector<engine::Rect> boxes;  // one for each line, from the label's centre
};

// Sits beside a label and adds pictures and links to its text:
//
//   Get 5 [gem] in the <a href=shop>shop</a>!
//
// It doesn't listen for taps: whoever wants links to work asks for their boxes.
class UITextPic : public engine::Component {
  COMPONENT(UITextPic)
public:
  engine::Event<const std::string&> onHrefClick;  // for the host to raise

  const std::string& Text() const { return _text; }
  void SetText(std::string text);
  // What the label shows: icon names as places for pictures, links in their colour.
  const std::string& GetOutputText() const { return _outputText; }
  const std::vector<HrefInfo>& Links() const { return _hrefInfos; }

protected:
  void OnWake() override;
  void OnRectChanged() override { Place(); }

private:
  struct Span {
    size_t begin, end;  // bytes of the output text
  };
  void BuildOutputText();
  void Place();
  void PlacePictures(const std::vector<engine::TextLayout::Glyph>& glyphs);
  void FindLinkBoxes(const std::vector<engine::TextLayout::Glyph>& glyphs);
  engine::Image* PictureAt(size_t index);

  std::string _text;
  std::vector<IconName> inspectorIconList;
  float ImageScalingFactor = 1;  // of the font's size
  std::string hyperlinkColor = "blue";
  engine::Vector2 imageOffset;

  engine::Ref<engine::Label> _label;
  std::string _outputText;
  std::vector<HrefInfo> _hrefInfos;
  std::vector<Span> _hrefSpans;
  std::vector<engine::Ref<engine::Image>> _imagesPool;
};

}  // namespace Orvo::UI
