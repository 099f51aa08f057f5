#pragma once

#include "engine/canvas/graphics/graphic.h"
#include "engine/canvas/text/font.h"

namespace engine {

class TextLayout;

// A label in UTF-8, of any script and direction. It supports these tags and shows any other as
// text:
//   <b>..</b>  <i>..</i>  <size=30>..</size>
//   <color=#RRGGBB>..</color>   also #RRGGBBAA, #RGB and names like "red", with or without quotes
class Text : public Graphic {
 public:
  // How lines that do not fit are handled; the first line is always shown. `Ellipsis` also shortens
  // a line that is too wide.
  enum class Overflow { Show, Truncate, Ellipsis };

  Text();
  ~Text() override;

  // The text as it was set, including its tags.
  const std::string& GetText() const { return _text; }
  void SetText(std::string text) { Retype(_text, std::move(text)); }
  // Whether tags are interpreted. Turn it off for text that players have written.
  bool RichText() const { return _richText; }
  void SetRichText(bool rich) { Retype(_richText, rich); }

  const Asset<Font>& GetFont() const { return _font; }
  void SetFont(Asset<Font> font) { Retype(_font, std::move(font)); }
  FontStyle Style() const { return _style; }
  void SetStyle(FontStyle style) { Retype(_style, style); }
  int FontSize() const { return _fontSize; }
  void SetFontSize(int size) { Retype(_fontSize, size); }
  // A factor on the height of a line.
  float LineSpacing() const { return _lineSpacing; }
  void SetLineSpacing(float factor) { Retype(_lineSpacing, factor); }

  Alignment GetAlignment() const { return _alignment; }
  void SetAlignment(Alignment alignment) { Change(_alignment, alignment); }
  bool Wrap() const { return _wrap; }
  void SetWrap(bool wrap) { Retype(_wrap, wrap); }
  Overflow GetOverflow() const { return _overflow; }
  void SetOverflow(Overflow overflow) { Retype(_overflow, overflow); }

  // With best fit, the font size is the largest in the range at which the text fits the rectangle.
  bool BestFit() const { return _bestFit; }
  void SetBestFit(bool fit) { Retype(_bestFit, fit); }
  int BestFitMin() const { return _bestFitMin; }
  int BestFitMax() const { return _bestFitMax; }
  void SetBestFitRange(int min, int max);
  // The font size after best fit has been applied.
  int FittedSize() const;

  // Both at `FontSize`: the width without wrapping, and the height at the present width.
  float PreferredWidth() const { return PreferredSize(Axis::Horizontal); }
  float PreferredHeight() const { return PreferredSize(Axis::Vertical); }
  float PreferredSize(Axis::Index axis) const override;

  // The lines as they stand in the rectangle.
  const TextLayout& Lines() const;

 protected:
  void OnAssembled() override;
  void BuildMesh(const Rect& area, CanvasMesh& mesh) override;
  bool IsMeshOutdated() const override;

 private:
  struct Typeset;

  template <class T>
  void Retype(T& field, T value) {
    if (Change(field, std::move(value))) ForgetTypeset();
  }
  void ForgetTypeset();
  Typeset& GetTypeset() const;
  TextLayout LayOut(int fontSize, float width) const;
  int FindBestFit(Vector2 room) const;
  float PixelsPerUnit() const;

  std::string _text;
  Asset<Font> _font;
  FontStyle _style = FontStyle::Normal;
  int _fontSize = 20, _bestFitMin = 10, _bestFitMax = 40;
  float _lineSpacing = 1;
  Alignment _alignment = Alignment::MiddleCenter;
  Overflow _overflow = Overflow::Show;
  bool _richText = true, _wrap = true, _bestFit = false;

  mutable std::unique_ptr<Typeset> _typeset;
  mutable Ref<const Canvas> _canvas;
  float _drawnDensity = 0;
  FIELDS_AND(Graphic, _text, _richText, _font, _style, _fontSize, _lineSpacing, _alignment, _wrap,
             _overflow, _bestFit, _bestFitMin, _bestFitMax)
};

}  // namespace engine
