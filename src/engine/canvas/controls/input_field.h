#pragma once

#include "engine/canvas/controls/control.h"

namespace engine {

struct Keystroke;

// Text that the player types. A tap gives it the focus; Enter, Escape and a press elsewhere take
// it.
class InputField : public Control {
 public:
  enum class Content { Any, Integer, Alphanumeric, Password };

  // In 16-bit units, as the server counts; 0 for none. These three also hold for `SetText`.
  int characterLimit = 0;
  Content content = Content::Any;
  bool multiLine = false;
  // After Enter, the player goes on typing.
  bool keepsFocus = false;

  // For every real change, also one made by code.
  Hook<const std::string&> Changed;
  // Enter was pressed; `EditEnded` follows unless the field keeps the focus.
  Hook<const std::string&> Submitted;
  // The focus went, in whatever way.
  Hook<const std::string&> EditEnded;

  const std::string& GetText() const { return _text; }
  void SetText(std::string_view text);
  void SetTextSilently(std::string_view text);

  bool IsFocused() const { return _focused; }
  virtual void Focus();
  void Unfocus();

  // The label shows the text, and should stand in a mask of its own size. The placeholder shows
  // while there is no text. Either may be missing.
  Text* Label() const;
  Graphic* Placeholder() const;
  void SetParts(Text* label, Graphic* placeholder);

  void OnPointerClick(const PointerEvent& event) override;

 protected:
  void OnAssembled() override;
  void OnDisabled() override;

 private:
  Routine Edit();
  void OnAnyPress(const PointerEvent& event);
  void Type(const Keystroke& stroke);
  void Shortcut(const Keystroke& stroke);
  void Erase(size_t towards);
  void MoveCaret(size_t caret, bool select);
  void ReplaceSelection(std::u32string_view typed);
  std::u32string Admit(std::u32string_view typed, std::u32string_view before,
                       std::u32string_view after) const;
  void ShowText();
  void ShowCaret();
  void ScrollLabelTo(const Rect& caret);
  void ShiftLabel(Vector2 distance);

  std::string _text;
  Optional<Text> _label;
  Optional<Graphic> _placeholder;

  bool _focused = false;
  size_t _caret = 0, _selectionStart = 0;  // In characters.
  Vector2 _labelShift{0};
  RealTime _caretMovedAt;
  RoutineHandle _editing;
  FIELDS_AND(Control, _text, characterLimit, content, multiLine, keepsFocus, _label, _placeholder,
             Changed, Submitted, EditEnded)
};

}  // namespace engine
