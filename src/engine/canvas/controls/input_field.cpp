#include "engine/canvas/controls/input_field.h"

#include <unicode/uchar.h>

#include "engine/canvas/events/event_system.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/text/text_layout.h"
#include "engine/canvas/text/unicode.h"
#include "engine/input/input.h"
#include "engine/world/component_class.h"

namespace engine {

REGISTER_COMPONENT(InputField);

namespace {

constexpr float kCaretWidth = 2, kBlinkPeriod = 1, kSelectionAlpha = 0.3f;

struct Focused {
  Ref<InputField> field;
};

bool Suits(InputField::Content content, char32_t character, bool first) {
  switch (content) {
    case InputField::Content::Integer:
      return (character >= U'0' && character <= U'9') || (first && character == U'-');
    case InputField::Content::Alphanumeric:
      return u_isalnum(character);
    default:
      return true;
  }
}

}  // namespace

void InputField::SetText(std::string_view text) {
  const std::string before = _text;
  SetTextSilently(text);
  if (_text != before) Changed.Raise(std::string(_text));
}

void InputField::SetTextSilently(std::string_view text) {
  const std::u32string admitted = Admit(DecodeUtf8(text), {}, {});
  std::string encoded = EncodeUtf8(admitted);
  if (encoded != _text) MoveCaret(admitted.size(), false);
  _text = std::move(encoded);
  ShowText();
}

Text* InputField::Label() const { return _label.Get(); }

Graphic* InputField::Placeholder() const { return _placeholder.Get(); }

void InputField::SetParts(Text* label, Graphic* placeholder) {
  _label = label;
  _placeholder = placeholder;
  ShowText();
}

void InputField::Focus() {
  if (_focused || !AcceptsInput()) return;
  if (const Ref other = std::exchange(Service<Focused>().field, this)) other->Unfocus();
  _focused = Service<Input>().typing = true;
  Service<EventSystem>().Pressed.Bind(this, &InputField::OnAnyPress);
  MoveCaret(DecodeUtf8(_text).size(), false);
  _editing = Start(Edit());
}

void InputField::Unfocus() {
  if (!std::exchange(_focused, false)) return;
  if (Service<Focused>().field.Get() == this) Service<Focused>().field = nullptr;
  Service<Input>().typing = false;
  Service<EventSystem>().Pressed.RemoveAll(this);
  _editing.Stop();
  ShowCaret();
  EditEnded.Raise(std::string(_text));
}

void InputField::OnPointerClick(const PointerEvent& event) {
  if (!_focused) return Focus();
  if (_label)
    MoveCaret(_label->Lines().CaretNearest(_label->Rectangle().ScreenToLocal(event.position)),
              false);
}

void InputField::OnAssembled() {
  Control::OnAssembled();
  ShowText();
  ShowCaret();
}

void InputField::OnDisabled() {
  Control::OnDisabled();
  Unfocus();
}

void InputField::OnAnyPress(const PointerEvent& event) {
  if (!event.target || !event.target->IsChildOf(Object())) Unfocus();
}

Routine InputField::Edit() {
  while (AcceptsInput()) {
    ShowCaret();
    co_await NextFrame{};
    for (const Keystroke& stroke : Service<Input>().Keystrokes()) {
      if (_focused && AcceptsInput()) Guarded("A text field's handler", [&] { Type(stroke); });
    }
  }
  Unfocus();
}

void InputField::Type(const Keystroke& stroke) {
  if (!stroke.text.empty()) return ReplaceSelection(DecodeUtf8(stroke.text));
  if (stroke.control) return Shortcut(stroke);
  const size_t length = DecodeUtf8(_text).size();
  const size_t previous = _caret - (_caret > 0), next = _caret + (_caret < length);
  switch (stroke.key) {
    case Key::Left:
      return MoveCaret(previous, stroke.shift);
    case Key::Right:
      return MoveCaret(next, stroke.shift);
    case Key::Home:
      return MoveCaret(0, stroke.shift);
    case Key::End:
      return MoveCaret(length, stroke.shift);
    case Key::Backspace:
      return Erase(previous);
    case Key::Delete:
      return Erase(next);
    case Key::Escape:
      return Unfocus();
    case Key::Enter:
      if (multiLine) return ReplaceSelection(U"\n");
      Submitted.Raise(std::string(_text));
      if (!keepsFocus) Unfocus();
      return;
    default:
      return;
  }
}

void InputField::Shortcut(const Keystroke& stroke) {
  const std::u32string text = DecodeUtf8(_text);
  const auto [from, to] = std::minmax({_caret, _selectionStart});
  if (stroke.key == Key::A) {
    _selectionStart = 0;
    MoveCaret(text.size(), true);
  } else if (stroke.key == Key::V) {
    ReplaceSelection(DecodeUtf8(Service<Input>().Clipboard()));
  } else if ((stroke.key == Key::C || stroke.key == Key::X) && from < to &&
             content != Content::Password) {
    Service<Input>().SetClipboard(EncodeUtf8(text.substr(from, to - from)));
    if (stroke.key == Key::X) ReplaceSelection({});
  }
}

void InputField::Erase(size_t towards) {
  if (_caret == _selectionStart) MoveCaret(towards, true);
  ReplaceSelection({});
}

void InputField::MoveCaret(size_t caret, bool select) {
  _caret = caret;
  if (!select) _selectionStart = caret;
  _caretMovedAt = Time::Real();
}

void InputField::ReplaceSelection(std::u32string_view typed) {
  const std::u32string text = DecodeUtf8(_text);
  const auto [from, to] = std::minmax({_caret, _selectionStart});
  const std::u32string before = text.substr(0, from), after = text.substr(to);
  const std::u32string admitted = Admit(typed, before, after);
  const std::u32string changed = before + admitted + after;
  _text = EncodeUtf8(changed);
  MoveCaret(from + admitted.size(), false);
  ShowText();
  if (changed != text) Changed.Raise(std::string(_text));
}

// The characters of `typed` that may stand between the texts `before` and `after`.
std::u32string InputField::Admit(std::u32string_view typed, std::u32string_view before,
                                 std::u32string_view after) const {
  std::u32string admitted;
  if (content == Content::Integer && after.starts_with(U'-')) return admitted;
  int length = Utf16Length(before) + Utf16Length(after);
  for (char32_t character : typed) {
    // The last word of a pasted line and the first of the next stay two words.
    if (character == U'\n' && !multiLine) character = U' ';
    if (u_charType(character) == U_CONTROL_CHAR && character != U'\n') continue;
    if (!Suits(content, character, before.empty() && admitted.empty())) continue;
    length += Utf16Length({&character, 1});
    if (characterLimit > 0 && length > characterLimit) break;
    admitted += character;
  }
  return admitted;
}

void InputField::ShowText() {
  if (_placeholder) _placeholder->SetEnabled(_text.empty());
  if (!_label) return;
  if (multiLine) {  // The beginning of a long text shows, and not its middle.
    _label->SetAlignment(Alignment::UpperLeft);
    if (auto* hint = dynamic_cast<Text*>(_placeholder.Get()))
      hint->SetAlignment(Alignment::UpperLeft);
  }
  _label->SetRichText(false);
  _label->SetWrap(multiLine);
  _label->SetText(content == Content::Password
                      ? EncodeUtf8(std::u32string(DecodeUtf8(_text).size(), U'•'))
                      : _text);
}

// One mark serves as the caret and, widened, as the selection.
void InputField::ShowCaret() {
  if (!_label) return;
  SceneObject* made = _label->Object().Find("Caret");
  if (made) made->SetActive(_focused);
  if (!_focused) return ShiftLabel(-_labelShift);
  Image& image =
      made ? made->GetOrAddComponent<Image>() : AddPart<Image>(_label->Object(), "Caret");

  const TextLayout& lines = _label->Lines();
  const Rect area = _label->Rectangle().LocalRect();
  const Rect caret = lines.CaretAt(_caret), start = lines.CaretAt(_selectionStart);
  Rect mark =
      Rect::FromCorners(glm::min(caret.Min(), start.Min()), glm::max(caret.Max(), start.Max()));
  if (caret.y != start.y) mark = {area.x, mark.y, area.width, mark.height};
  mark.width = std::max(mark.width, kCaretWidth);
  image.Rectangle().Place(Alignment::LowerLeft, mark.Min() - area.Min(), mark.Size());

  const bool lit = Repeat(Time::Real() - _caretMovedAt, kBlinkPeriod) < kBlinkPeriod / 2;
  image.SetColor(_label->GetColor().WithAlpha(_caret != _selectionStart ? kSelectionAlpha : lit));
  ScrollLabelTo(caret);
}

// By as little as it takes, and not at all along an axis on which the whole text fits.
void InputField::ScrollLabelTo(const Rect& caret) {
  const Rect area = _label->Rectangle().LocalRect();
  const Vector2 excess = _label->Lines().Size() + Vector2(kCaretWidth, 0) - area.Size();
  const int axis = multiLine ? Axis::Vertical : Axis::Horizontal;
  Vector2 shift(0);
  if (excess[axis] > 0) {
    shift[axis] = Clamp(Clamp(_labelShift[axis], -excess[axis], excess[axis]),
                        (area.Min() - caret.Min())[axis],
                        (area.Max() - caret.Max() - Vector2(kCaretWidth, 0))[axis]);
  }
  ShiftLabel(shift - _labelShift);
}

void InputField::ShiftLabel(Vector2 distance) {
  _labelShift += distance;
  _label->Rectangle().SetAnchoredPosition(_label->Rectangle().AnchoredPosition() + distance);
}

}  // namespace engine
