/*
 * Shows a text on the canvas and keeps its shaped glyphs and lines between drawings. Shaping is
 * done on demand and kept until the typeset is dropped; lines are laid out anew when the
 * rectangle's size or the font size differs from the last time. With best fit, neighbouring texts
 * agree on one size, so asking one for its lines can discard those of others and have them
 * redrawn.
 */
#include "engine/canvas/text/text.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/controls/control.h"
#include "engine/canvas/layout/layout_group.h"
#include "engine/canvas/text/system_fonts.h"
#include "engine/canvas/text/text_mesh.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(Text);

namespace {

// The labels that shrink together with this one: its like in the same row, column or grid, and for
// a control's label those of the controls beside it. What players have written shrinks alone.
std::vector<Text*> PeersOf(const Text& text) {
  std::vector<Text*> peers;
  const Control* control = text.Object().GetComponentInParent<Control>();
  const SceneObject& item = control ? control->Object() : text.Object();
  const SceneObject* group = item.Parent();
  if (!text.RichText() || !group || !group->GetComponent<LayoutGroup>()) return peers;
  // The minimum may differ between peers, as SharedFit applies each one's own.
  const auto consider = [&](Text* other) {
    if (other && other != &text && other->IsActiveAndEnabled() && other->BestFit() &&
        other->RichText() && other->BestFitMax() == text.BestFitMax() &&
        other->Style() == text.Style())
      peers.push_back(other);
  };
  for (int i = 0; i < group->ChildCount(); ++i) {
    const SceneObject& sibling = group->Child(i);
    if (!control) {
      consider(sibling.GetComponent<Text>());
    } else if (sibling.GetComponent<Control>()) {
      for (Text* label : sibling.GetComponentsInChildren<Text>()) {
        // A control can hold several labels, and the object's name tells which of them correspond.
        if (label->Object().name == text.Object().name) consider(label);
      }
    }
  }
  return peers;
}

}  // namespace

// What follows from the text and its font. A new colour or alignment keeps it.
struct Text::Typeset {
  ShapedText shaped;
  std::optional<TextLayout> lines;
  // This and `fittedSize` are what `lines` was laid out for.
  Vector2 linesSize{0};
  int fittedSize = 0;
  std::optional<Vector2> ownFitRoom;
  int ownFit = 0;

  // The largest size at which the text alone fits.
  static int OwnFit(const Text& text) {
    Typeset& typeset = text.GetTypeset();
    const Vector2 room = text.Rectangle().Size();
    // Stores the new room and compares the old one. An unset room equals no size, so the first
    // call always measures.
    if (std::exchange(typeset.ownFitRoom, room) != room) typeset.ownFit = text.FindBestFit(room);
    return typeset.ownFit;
  }

  // The smallest of the fits of the text and its peers. Those that show another size are redrawn.
  static int SharedFit(const Text& text) {
    const std::vector<Text*> peers = PeersOf(text);
    int size = OwnFit(text);
    // This also creates each peer's typeset, which the loop below relies on.
    for (const Text* peer : peers) size = std::min(size, OwnFit(*peer));
    size = std::max(size, text._bestFitMin);
    for (Text* peer : peers) {
      Typeset& other = *peer->_typeset;
      // If this text fits at 24 and a peer at 30, the peer is to show 24 too, or 26 if that is its
      // minimum. One without lines has nothing to discard.
      if (!other.lines || other.fittedSize == std::max(size, peer->_bestFitMin)) continue;
      other.lines.reset();
      peer->Invalidate();
    }
    return size;
  }
};

Text::Text() = default;
// Defined here, where Typeset is complete, as its owner must be able to delete it.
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
  // Reports a font that was named but is not there; the text then goes on with the system's.
  if (_font && !font) Service<SystemFonts>().ReportMissing(_font.Path());
  StyledText styled =
      _richText ? StyledText::FromMarkup(_text, _style) : StyledText::Plain(_text, _style);
  _typeset = std::make_unique<Typeset>(ShapedText(std::move(styled), std::move(font)));
  return *_typeset;
}

TextLayout Text::LayOut(int fontSize, float width) const {
  // Passes neither a height limit nor an ellipsis, so the result measures the whole text.
  return {GetTypeset().shaped,
          {float(std::max(fontSize, 1)), _lineSpacing, _wrap ? width : TextLayout::kEndless}};
}

int Text::FindBestFit(Vector2 room) const {
  int fits = std::max(_bestFitMin, 1);
  // A binary search: sizes above `limit` are ruled out, and `fits` is the best so far. The minimum
  // itself is returned untested if nothing larger fits.
  for (int limit = _bestFitMax; fits < limit;) {
    // Rounds up, so that the range shrinks each time: between 10 and 11 it tries 11, where
    // rounding down would try 10 for ever. From 10 to 40 it begins with 25.
    const int size = limit - (limit - fits) / 2;
    const TextLayout layout = LayOut(size, room.x);
    // The small allowance absorbs rounding errors. A size at which a word must be split counts as
    // too large.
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
  const int size = _bestFit ? Typeset::SharedFit(*this) : std::max(_fontSize, 1);
  if (!typeset.lines || typeset.linesSize != area.Size() || typeset.fittedSize != size) {
    typeset.linesSize = area.Size();
    typeset.fittedSize = size;
    TextLayout::Options options{float(typeset.fittedSize), _lineSpacing};
    if (_wrap) options.wrapWidth = area.width;
    if (_overflow != Overflow::Show) options.maxHeight = area.height;
    if (_overflow == Overflow::Ellipsis) options.ellipsisWidth = area.width;
    typeset.lines.emplace(typeset.shaped, options);
  }
  // Done on each call, since the area's position or the alignment can change while the lines stay.
  typeset.lines->Align(area, _alignment);
  return *typeset.lines;
}

int Text::FittedSize() const {
  // Called for its effect: it creates the typeset and brings the size up to date.
  Lines();
  return _typeset->fittedSize;
}

float Text::PreferredSize(Axis::Index axis) const {
  // The height depends on the present width, so that has to be settled first.
  const float width = axis == Axis::Horizontal ? TextLayout::kEndless : Rectangle().Width();
  // Rounds up to whole units but forgives a tiny excess: 20.004 gives 20, and 20.3 gives 21.
  return std::ceil(LayOut(_fontSize, width).Size()[axis] - 0.005f);
}

float Text::PixelsPerUnit() const {
  // Looked up once and kept; without a canvas the search is repeated on each call and the density
  // is 1.
  if (!_canvas) {
    const Canvas* nearest = Object().GetComponentInParent<Canvas>();
    _canvas = nearest ? &nearest->Root() : nullptr;
  }
  return _canvas ? _canvas->ScaleFactor() : 1;
}

bool Text::IsMeshOutdated() const { return _drawnDensity != PixelsPerUnit(); }

void Text::BuildMesh(const Rect& area, CanvasMesh& mesh) {
  // Noted for an empty text too, which would otherwise count as outdated after each change of
  // density.
  _drawnDensity = PixelsPerUnit();
  if (!_text.empty()) BuildTextMesh(Lines(), GetColor(), _drawnDensity, mesh);
}

}  // namespace engine
