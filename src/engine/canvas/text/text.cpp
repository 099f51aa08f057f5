#include "engine/canvas/text/text.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/text/system_fonts.h"
#include "engine/canvas/text/text_mesh.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Text);

// What follows from the text and its font. A new colour or alignment keeps it.
struct Text::Typeset {
  ShapedText shaped;
  std::optional<TextLayout> lines;
  Vector2 linesSize{0};
  int fittedSize = 0;
};

Text::Text() = default;
Text::~Text() = default;

void Text::SetBestFitRange(int min, int max) {
  Retype(_bestFitMin, min);
  Retype(_bestFitMax, max);
}

void Text::OnAssembled() {
  Graphic::OnAssembled();
  ForgetTypeset();
}

void Text::ForgetTypeset() { _typeset.reset(); }

Text::Typeset& Text::GetTypeset() const {
  if (_typeset) return *_typeset;
  std::shared_ptr<Font> font = _font.Get();
  if (_font && !font) Service<SystemFonts>().ReportMissing(_font.Path());
  StyledText styled =
      _richText ? StyledText::FromMarkup(_text, _style) : StyledText::Plain(_text, _style);
  _typeset = std::make_unique<Typeset>(ShapedText(std::move(styled), std::move(font)));
  return *_typeset;
}

TextLayout Text::LayOut(int fontSize, float width) const {
  return {GetTypeset().shaped,
          {float(std::max(fontSize, 1)), _lineSpacing, _wrap ? width : TextLayout::kEndless}};
}

int Text::FindBestFit(Vector2 room) const {
  int fits = std::max(_bestFitMin, 1);
  for (int limit = _bestFitMax; fits < limit;) {
    const int size = limit - (limit - fits) / 2;
    const TextLayout layout = LayOut(size, room.x);
    if (!layout.SplitsWords() && glm::all(glm::lessThanEqual(layout.Size(), room + 0.01f)))
      fits = size;
    else
      limit = size - 1;
  }
  return fits;
}

const TextLayout& Text::Lines() const {
  const Rect area = Rectangle().LocalRect();
  Typeset& typeset = GetTypeset();
  if (!typeset.lines || typeset.linesSize != area.Size()) {
    typeset.linesSize = area.Size();
    typeset.fittedSize = _bestFit ? FindBestFit(area.Size()) : std::max(_fontSize, 1);
    TextLayout::Options options{float(typeset.fittedSize), _lineSpacing};
    if (_wrap) options.wrapWidth = area.width;
    if (_overflow != Overflow::Show) options.maxHeight = area.height;
    if (_overflow == Overflow::Ellipsis) options.ellipsisWidth = area.width;
    typeset.lines.emplace(typeset.shaped, options);
  }
  typeset.lines->Align(area, _alignment);
  return *typeset.lines;
}

int Text::FittedSize() const {
  Lines();
  return _typeset->fittedSize;
}

float Text::PreferredSize(Axis::Index axis) const {
  const float width = axis == Axis::Horizontal ? TextLayout::kEndless : Rectangle().Width();
  return std::ceil(LayOut(_fontSize, width).Size()[axis] - 0.005f);
}

float Text::PixelsPerUnit() const {
  if (!_canvas) {
    const Canvas* nearest = Object().GetComponentInParent<Canvas>();
    _canvas = nearest ? &nearest->Root() : nullptr;
  }
  return _canvas ? _canvas->ScaleFactor() : 1;
}

bool Text::IsMeshOutdated() const { return _drawnDensity != PixelsPerUnit(); }

void Text::BuildMesh(const Rect& area, CanvasMesh& mesh) {
  _drawnDensity = PixelsPerUnit();
  if (!_text.empty()) BuildTextMesh(Lines(), GetColor(), _drawnDensity, mesh);
}

}  // namespace engine
