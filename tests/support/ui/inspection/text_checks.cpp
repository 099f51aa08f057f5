/*
 * Checks each visible text for its words, its room, its legibility and what lies on it.
 * `CheckTexts` walks the objects in drawing order and wraps each text in an `InspectedLabel`,
 * which measures the bounds of its letters once, in screen pixels. Most geometric checks compare
 * these bounds, and not the object's box, with masks, panels, marks and earlier labels. Findings
 * go through `ScreenContents::Report`, which drops those that are intended or belong to a moving
 * window. Labels hold references into `objects`, so that list must not change while they live.
 */
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/scrolling/scroll_view.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/text/text_layout.h"
#include "platform/localization/localized_text.h"
#include "support/ui/inspection/checks.h"
#include "support/ui/inspection/text_journal.h"
#include "ui/build/part_names.h"
#include "ui/theme.h"
#include "ui/window.h"

namespace ui {
namespace {

// How far letters may reach over an edge, in canvas units.
constexpr float kLetterSlack = 1.5f;

// The channels are sRGB and must be made linear before they are weighted; the weights add up to 1,
// so white has the luminance 1.
float Luminance(Color color) {
  const auto linear = [](float c) {
    return c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f);
  };
  return 0.2126f * linear(color.r) + 0.7152f * linear(color.g) + 0.0722f * linear(color.b);
}

// A translucent front is first blended over what lies behind it. The 0.05 keeps the divisor above
// zero, and black on white gives 1.05 / 0.05 = 21, whichever of them is in front.
float Contrast(Color front, Color behind) {
  const float a = Luminance(Lerp(behind, front, front.a)) + 0.05f, b = Luminance(behind) + 0.05f;
  return std::max(a, b) / std::min(a, b);
}

// From the baseline of the last line to the capitals of the first, in the text's own space.
Rect LetterBounds(const TextLayout& layout) {
  constexpr float kCapitalHeight = 0.73f;
  // Needs at least one line, which `CheckTexts` ensures by passing over blank texts. The widest
  // line alone gives the left and right edges.
  const TextLayout::Line& widest =
      *std::ranges::max_element(layout.Lines(), {}, &TextLayout::Line::width);
  const TextLayout::Line &top = layout.Lines().front(), &bottom = layout.Lines().back();
  return Rect::FromCorners(
      {widest.origin.x, bottom.origin.y},
      {widest.origin.x + widest.width, top.origin.y + top.size * kCapitalHeight});
}

// There are two signs: the last line ends before the last character that is not blank, or a line
// ends in an ellipsis that the text itself does not have there. In "Play " the last letter has the
// index 3, so an end of 3 counts as shortened and an end of 4 does not.
bool IsShortened(const TextLayout& layout) {
  const ShapedText& shaped = layout.Shaped();
  const std::u32string& characters = shaped.Characters();
  if (layout.Lines().back().endCharacter <= characters.find_last_not_of(U"\n ")) return true;
  return std::ranges::any_of(layout.Lines(), [&](const TextLayout::Line& line) {
    if (line.glyphs.empty() || !line.glyphs.back().typeface) return false;
    const TextLayout::Glyph& last = line.glyphs.back();
    return shaped.CharacterOf(last) != U'…' && last.index == shaped.EllipsisFor(last).index;
  });
}

// The card, button or pill on which an object stands, unless the object scrolls over it.
const SceneObject* PanelUnder(const SceneObject& object) {
  for (const SceneObject* parent = object.Parent(); parent; parent = parent->Parent()) {
    // This comes before the look at the image, so the background of a scroll view is never taken
    // for the panel.
    if (parent->GetComponent<ScrollView>()) return nullptr;
    const Image* image = EnabledComponent<Image>(*parent);
    const auto sprite = image && image->Alpha() > 0 ? image->GetSprite().Get() : nullptr;
    if (sprite && sprite->IsSliced()) return parent;
  }
  return nullptr;
}

// The control or window after which the builder would name this label; else null.
const SceneObject* CaptionedBy(const ShownObject& label) {
  const SceneObject& object = *label.object;
  if (label.control && (object.name == "Label" || object.name == "Placeholder"))
    return &label.control->Object();
  if (!object.Parent() || object.Parent()->name != "Header") return nullptr;
  const auto* window = object.GetComponentInParent<GameScreen::Window>();
  return window ? &window->Object() : nullptr;
}

class InspectedLabel {
 public:
  InspectedLabel(ScreenContents& screen, const ShownObject& shown, const Text& text)
      : _screen(screen), _shown(shown), _text(text) {
    _letters = BoxAround(LetterBounds(text.Lines()), shown.around.toScreen);
  }

  void CheckWords(std::string_view language) const {
    const std::string& words = _text.GetText();
    const TextJournal& journal = Service<TextJournal>();
    // The journal traces the words back to their keys. Words that it does not know give an empty
    // result and no finding here.
    if (const std::string key = journal.MissingKeyIn(words, language); !key.empty())
      Report(Flaw::MissingText, fmt::format("comes from {}, which has no \"{}\"", key, language));
    if (words == LocalizedText::kMissingKey) Report(Flaw::MissingText, "has no key");
    if (_shown.object->Path().contains("/StandIn")) return Report(Flaw::StandIn, "is a stand-in");
    const SceneObject* owner = CaptionedBy(_shown);
    if (owner && !journal.Knows(words) && words == PartName(owner->name).Caption())
      Report(Flaw::StandIn, fmt::format("is made from the name {}", owner->name));
  }

  void CheckRoom() const {
    // What the player types scrolls in its field.
    if (dynamic_cast<InputField*>(_shown.control) && !_text.BestFit()) return;
    const TextLayout& layout = _text.Lines();
    // What players have written can be of any length, so it may be shortened.
    if (_text.RichText() && IsShortened(layout)) Report(Flaw::CutOff, "is shortened");
    if (_text.RichText() && layout.SplitsWords()) Report(Flaw::CutOff, "splits a word");
    CheckEdge(_shown.maskRoom, Flaw::CutOff, "its mask");
    CheckEdge(_shown.screenRoom, Flaw::OffScreen, "the screen");
    // A box without a width or a height only marks the place of its text.
    if (!_shown.box.IsEmpty() && CheckEdge(_shown.box, Flaw::Overflow, "its box")) return;
    if (const SceneObject* panel = PanelUnder(*_shown.object))
      CheckEdge(panel->GetComponent<RectTransform>()->ScreenRect(), Flaw::Overflow, panel->name);
  }

  void CheckLegibility() const {
    // Whatever is fading, locked or pressed is dimmed on purpose.
    if (_shown.around.tint != Color::White()) return;
    // The length of the matrix's second column is the vertical scale in pixels. At 2 pixels to a
    // unit, an object scaled by half has a column of length 1 and the scale 0.5, so letters of
    // size 40 count as 20.
    const float scale = glm::length(Vector2(_shown.around.toScreen[1])) / _screen.unit;
    const TextLayout& layout = _text.Lines();  // Costly with best fit.
    // Starts endless, so a layout without glyphs is not reported as small.
    float size = TextLayout::kEndless;
    std::vector<Color> colors;
    for (const TextLayout::Line& line : layout.Lines()) {
      for (const TextLayout::Glyph& glyph : line.glyphs) {
        size = std::min(size, glyph.size * scale);
        const std::optional<Color> own = layout.Shaped().StyleOf(glyph).color;
        // A colour set within the text replaces the text's own, but still fades with the text's
        // alpha.
        const Color color = own ? own->WithAlpha(own->a * _text.Alpha()) : _text.GetColor();
        // Each colour is kept once, so a long text costs one contrast check for each colour and
        // not for each glyph.
        if (!std::ranges::count(colors, color)) colors.push_back(color);
      }
    }
    if (size < Theme::kSmallestText - 0.1f)
      Report(Flaw::SmallText, fmt::format("has the size {:.3g}", size));
    for (const Color color : colors) CheckContrast(color);
  }

  // A badge at the corner of a card must leave the letters alone.
  void CheckMarks() const {
    // Only what is drawn after the text can hide it. The first mark found ends the search, so a
    // label gets at most one such finding.
    for (const ShownObject& mark : std::span(&_shown + 1, &_screen.objects.back() + 1)) {
      if (IsMark(mark) && HidesLetters(mark))
        return Report(Flaw::Overlap, "lies under " + mark.object->Path());
    }
  }

  void CheckAgainst(const InspectedLabel& lower) const {
    const Rect shared = _shown.Clipped(_letters).Intersection(lower._shown.Clipped(lower._letters));
    if (std::min(shared.width, shared.height) <= kLetterSlack * _screen.unit) return;
    // `Report` asks only the upper label about its intentions, so those of the lower one must be
    // asked here.
    if (lower._shown.Intends(Flaw::Overlap) || lower._shown.inMovingWindow) return;
    // A picture drawn between the two texts that hides at least half at the centre has already put
    // the lower one out of sight, as a dialog's panel does, and then nothing clashes.
    if (OpacityOf({&lower._shown + 1, &_shown}, shared.Center()) < 0.5f)
      Report(Flaw::Overlap, "lies on the text " + lower._shown.object->Path());
  }

 private:
  // A small picture of the same window, but no part of the text, such as the line that strikes it.
  bool IsMark(const ShownObject& shown) const {
    constexpr float kSmallest = 12, kLargest = 48;
    const Vector2 size = shown.box.Size() / _screen.unit;
    const auto windowOf = [](const SceneObject& object) {
      return object.GetComponentInParent<GameScreen::Window>();
    };
    // Two objects that stand in no window at all count as being in the same one.
    return shown.graphic && !dynamic_cast<const Text*>(shown.graphic) && shown.IsSeen() &&
           std::min(size.x, size.y) >= kSmallest && std::max(size.x, size.y) <= kLargest &&
           !shown.Intends(Flaw::Overlap) && !shown.object->IsChildOf(*_shown.object) &&
           windowOf(*shown.object) == windowOf(*_shown.object);
  }

  bool HidesLetters(const ShownObject& mark) const {
    const Rect shared = mark.Clipped(mark.box).Intersection(_shown.Clipped(_letters));
    if (std::min(shared.width, shared.height) <= kLetterSlack * _screen.unit) return false;
    // The centre and four points near the corners of the shared area; one hidden point is enough.
    const Vector2 shares[] = {{0.5f, 0.5f}, {0.2f, 0.2f}, {0.2f, 0.8f}, {0.8f, 0.2f}, {0.8f, 0.8f}};
    return std::ranges::any_of(shares, [&](Vector2 share) {
      const Vector2 pixel = shared.Min() + shared.Size() * share;
      // The mark itself must be the one that hides the letters. If something between the text and
      // the mark covers them already, the mark is not blamed.
      return OpacityOf({&mark, 1}, pixel) > 0.5f && OpacityOf({&_shown + 1, &mark}, pixel) < 0.5f;
    });
  }

  void Report(Flaw flaw, std::string_view what) const {
    _screen.Report(_shown, flaw, fmt::format("\"{}\" {}", _text.GetText(), what));
  }

  // A text that lies wholly outside has been put away, or stands beside the panel.
  bool CheckEdge(const Rect& room, Flaw flaw, std::string_view what) const {
    const float excess = Excess(_letters, room) / _screen.unit;
    if (excess <= kLetterSlack || !_letters.Overlaps(room)) return false;
    Report(flaw, fmt::format("leaves {} by {:.0f}", what, excess));
    return true;
  }

  // The middle one of three samples counts, so a line or a spot behind the text does no harm.
  void CheckContrast(Color color) const {
    const Rect seen = _shown.Clipped(_letters);
    if (seen.IsEmpty()) return;
    std::vector<float> contrasts;
    for (const float share : {0.2f, 0.5f, 0.8f}) {
      Color behind = _screen.ColorBehind(_shown, {seen.x + seen.width * share, seen.Center().y});
      const float plain = Contrast(color, behind);
      // An enabled shadow or edge gives the letters a second background, and the better contrast
      // counts. White letters on white have a plain contrast of 1, but an opaque black edge raises
      // it to 21.
      for (const Shadow* edge : _shown.object->GetComponents<Shadow>()) {
        if (edge->Enabled()) behind = Lerp(behind, edge->EffectColor(), edge->EffectColor().a);
      }
      contrasts.push_back(std::max(plain, Contrast(color, behind)));
    }
    std::ranges::sort(contrasts);
    // After sorting, the element 1 is the middle one: samples of 1.2, 4 and 9 pass with 4, while
    // 1.2, 2 and 9 are reported with 2.
    if (contrasts[1] < kLeastContrast)
      Report(Flaw::FaintText, fmt::format("has a contrast of {:.1f}", contrasts[1]));
  }

  ScreenContents& _screen;
  const ShownObject& _shown;
  const Text& _text;
  Rect _letters;  // In screen pixels.
};

}  // namespace

void CheckTexts(ScreenContents& screen, std::string_view language) {
  std::vector<InspectedLabel> labels;
  for (const ShownObject& shown : screen.objects) {
    const auto* text = dynamic_cast<const Text*>(shown.graphic);
    if (!text || text->Alpha() * shown.around.tint.a <= 0.05f) continue;
    const bool scaledAway = glm::length(Vector2(shown.around.toScreen[1])) < 0.01f;
    // The scale is tested first, which spares the layout of texts that are scaled away. Blank
    // texts must go before a label is made, because `LetterBounds` and `IsShortened` need a line
    // and a visible character.
    if (scaledAway ||
        text->Lines().Shaped().Characters().find_first_not_of(U"\n ") == std::u32string::npos)
      continue;
    const InspectedLabel label(screen, shown, *text);
    label.CheckWords(language);
    label.CheckRoom();
    label.CheckLegibility();
    label.CheckMarks();
    // `labels` holds only texts drawn earlier, so each pair is compared once, with the upper text
    // as the one reported.
    for (const InspectedLabel& lower : labels) label.CheckAgainst(lower);
    labels.push_back(label);
  }
}

}  // namespace ui
