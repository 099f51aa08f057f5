/*
 * Runs the parts of a popup that the player can press. `Setup` stores what a button does and, for
 * the custom kind, fills its text and image slots from the description. A click then locks the
 * button, closes the popup and runs the action, in that order, and enabling the button again lifts
 * the lock. Button labels that come from a function are written anew in each frame.
 */
#include "ui/popups/popup_controls.h"

#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(PopUpButton);
REGISTER_COMPONENT(PopUpCustomButton);
REGISTER_COMPONENT(PopUpToggle);

namespace {

// Shows the next unused part, and puts it behind those that are shown already.
template <class T>
T& Reveal(const std::vector<Ref<T>>& parts, size_t& used) {
  // With the default three slots of a kind, a fourth element of that kind throws.
  if (used == parts.size()) throw InvalidOperationError("A popup's button has too many elements");
  T& part = *parts[used++];
  part.SetActive(true);
  part.Object().SetAsLastSibling();
  return part;
}

}  // namespace

void PopUpLabel::Apply(Text& text) const { text.SetText(_getContent ? _getContent() : _str); }

void PopUpButton::Setup(const PopUpButtonData& buttonData, PopUpAction closeAction) {
  _action = buttonData.action;
  _closeAction = std::move(closeAction);
}

void PopUpButton::Wire(Wiring& w) { w.OwnClick(&PopUpButton::OnClick); }

void PopUpButton::OnEnabled() { GetComponent<Button>()->SetInteractable(true); }

void PopUpButton::Lock() { GetComponent<Button>()->SetInteractable(false); }

void PopUpButton::OnClick() {
  Lock();
  if (_closeAction) _closeAction();
  if (_action) _action();
}

void PopUpCustomButton::Defaults() {
  _imgs.resize(3);
  _texts.resize(3);
}

void PopUpCustomButton::Setup(const PopUpButtonData& buttonData, PopUpAction closeAction) {
  PopUpButton::Setup(buttonData, std::move(closeAction));
  // Otherwise labels from an earlier `Setup` would go on overwriting the texts in `OnFrame`.
  labels.clear();
  for (const Ref<Image>& image : _imgs) image->SetActive(false);
  for (const Ref<Text>& text : _texts) text->SetActive(false);

  size_t images = 0, texts = 0;
  for (const PopupDataElement& element : buttonData.elements) {
    if (const auto* label = std::get_if<PopUpLabel>(&element))
      ShowLabel(*label, Reveal(_texts, texts));
    else
      Reveal(_imgs, images).SetSprite(ui::Theme::Icon(std::get<PopUpImgElement>(element).type));
  }
  if (buttonData.caption) ShowLabel(*buttonData.caption, *_caption);
  // A caption "OK" beside a first text "OK" would say the same twice, so it stays hidden, while
  // "Buy" beside "1,200" is shown. The elements must be filled in before this comparison.
  _captionPanel->SetActive(buttonData.caption && _caption->GetText() != _texts[0]->GetText());
}

void PopUpCustomButton::ShowLabel(const PopUpLabel& label, Text& text) {
  label.Apply(text);
  labels.emplace_back(label, &text);
}

void PopUpCustomButton::OnFrame() {
  for (const auto& [label, text] : labels) label.Reapply(*text);
}

Toggle& PopUpToggle::GetToggle() const { return *GetComponent<Toggle>(); }

void PopUpToggle::Wire(Wiring& w) {
  w.Needs<Toggle>();
  // `_action` is read when the box changes, so `Setup` may come after the wiring.
  w.On(GetToggle().Changed, [this](bool on) {
    if (_action) _action(on);
  });
}
