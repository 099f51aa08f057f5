/*
 * Fills a popup's template step by step and links its buttons to the displayer. The ready-made
 * questions end in `WithAll`, which sets the texts, the close button and the row of buttons; each
 * button receives a `Closer` that leads back to `Hide`. Button texts are looked up at the moment
 * of the call, so other localization keys must be set before a ready-made question, and
 * `Destructive` comes after it. The displayer must be set before `Show` or `Hide`, as both go
 * through it. `OnFrame` refreshes a title or content that comes from a function.
 */
#include "ui/popups/popup_builder.h"

#include "engine/canvas/controls/button.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/text/text.h"
#include "engine/input/open_dialogs.h"
#include "engine/world/component_class.h"
#include "ui/popups/popup_controls.h"
#include "ui/theme.h"
#include "ui/window.h"
#include "ui/wiring.h"

// While a popup is shown, the keys do not steer the tank behind it.
class PopUpKeys final : public Component {
  // A count, not a flag, so that closing one popup does not give the keys back while another is
  // still shown.
  void OnEnabled() override { ++Service<OpenDialogs>().count; }
  void OnDisabled() override { --Service<OpenDialogs>().count; }
};

REGISTER_COMPONENT(PopUpBuilder);
REGISTER_COMPONENT(PopUpKeys);

namespace {

using enum PopUpButtonData::StyleType;

PopUpButtonData Labelled(PopUpButtonData::StyleType style, std::string text, PopUpAction action) {
  return {style, std::move(action), {PopUpLabel(std::move(text))}};
}

}  // namespace

void PopUpBuilder::Wire(Wiring& w) {
  w.Needs<GameScreen::Window>();
  w.Needs<PopUpKeys>();
  w.Control("BackgroundClick", &PopUpBuilder::BackgroundClick);
  // Each of these appears only once the matching `With` call has switched it on.
  w.StartsHidden(_togglePanel, _buttonsPanel, _closeButton);
}

PopUpBuilder& PopUpBuilder::WithAll(PopUpLabel title, PopUpLabel content,
                                    const PopUpButtonData& closeButton,
                                    const std::vector<PopUpButtonData>& buttons) {
  return WithTitle(std::move(title))
      .WithContent(std::move(content))
      .WithCloseButton(closeButton)
      .WithButtons(buttons);
}

PopUpBuilder& PopUpBuilder::WithOk(PopUpLabel title, PopUpLabel content, PopUpAction okAction) {
  const PopUpButtonData ok = Labelled(OK, _localizationKeys.OK(), std::move(okAction));
  return WithAll(title, content, ok, {ok});
}

PopUpBuilder& PopUpBuilder::WithOk(PopUpLabel title, PopUpLabel content, std::string buttonText,
                                   PopUpAction okAction) {
  if (buttonText.empty()) buttonText = _localizationKeys.OK();
  return WithAll(title, content, {CANCEL}, {Labelled(OK, buttonText, okAction)});
}

// The second slot is the green one.
PopUpBuilder& PopUpBuilder::WithGreenBtn(PopUpLabel title, PopUpLabel content,
                                         std::string cancelButtonText, PopUpAction noAction) {
  if (cancelButtonText.empty()) cancelButtonText = _localizationKeys.Cancel();
  // The empty first entry is a filler that puts the text into slot 1. `WithAll` switches both
  // slots on, so slot 0 can be hidden only afterwards.
  WithAll(title, content, {CANCEL}, {{}, Labelled(OK, cancelButtonText, noAction)});
  _buttons[0]->SetActive(false);
  return *this;
}

PopUpBuilder& PopUpBuilder::WithConfirmation(PopUpLabel title, PopUpLabel content,
                                             const PopUpButtonData& okButton,
                                             PopUpAction cancelAction) {
  const PopUpButtonData cancel =
      Labelled(CANCEL, _localizationKeys.Cancel(), std::move(cancelAction));
  return WithAll(title, content, cancel, {cancel, okButton});
}

PopUpBuilder& PopUpBuilder::WithConfirmation(PopUpLabel title, PopUpLabel content,
                                             PopUpAction okAction, PopUpAction cancelAction) {
  return WithConfirmation(title, content, Labelled(OK, _localizationKeys.OK(), okAction),
                          cancelAction);
}

PopUpBuilder& PopUpBuilder::WithYesNo(PopUpLabel title, PopUpLabel content, PopUpAction yesAction,
                                      PopUpAction noAction) {
  const PopUpButtonData no = Labelled(OK, _localizationKeys.No(), std::move(noAction));
  // "Yes" comes first here, and `Destructive` needs to know which slot to turn red.
  _yesSlot = 0;
  return WithAll(title, content, no, {Labelled(OK, _localizationKeys.Yes(), yesAction), no});
}

PopUpBuilder& PopUpBuilder::WithNoYes(PopUpLabel title, PopUpLabel content, PopUpAction yesAction,
                                      PopUpAction noAction) {
  const PopUpButtonData no = Labelled(OK, _localizationKeys.No(), std::move(noAction));
  return WithAll(title, content, no, {no, Labelled(OK, _localizationKeys.Yes(), yesAction)});
}

PopUpBuilder& PopUpBuilder::Destructive() {
  using enum ui::Theme::ButtonStyle;
  // After a `WithOk` only slot 0 is active, so the default slot 1 gives way to it.
  const size_t yes = _buttons[_yesSlot]->ActiveSelf() ? _yesSlot : 0;
  for (size_t i = 0; i < _buttons.size(); ++i)
    ui::Theme::Apply(*_buttons[i]->GetComponent<Button>(), i == yes ? Danger : Secondary);
  return *this;
}

PopUpBuilder& PopUpBuilder::WithTitle(PopUpLabel label) {
  // The label is kept, because `OnFrame` has to ask it again if its text comes from a function.
  _titleLabel.emplace(std::move(label)).Apply(*_title);
  return *this;
}

PopUpBuilder& PopUpBuilder::WithContent(PopUpLabel label) {
  _contentLabel.emplace(std::move(label)).Apply(*_content);
  return *this;
}

PopUpBuilder& PopUpBuilder::WithCloseButton(const std::optional<PopUpButtonData>& closeButton) {
  // Without a value, the button is only hidden and keeps its former action.
  if (closeButton) _closeButton->Setup(*closeButton, Closer());
  _closeButton->SetActive(closeButton.has_value());
  return *this;
}

PopUpBuilder& PopUpBuilder::WithButtons(const std::vector<PopUpButtonData>& buttons) {
  _buttonsPanel->SetActive(!buttons.empty());
  for (size_t i = 0; i < _buttons.size(); ++i) {
    // With one entry, slot 0 is filled and slot 1 is hidden. An empty list hides the whole panel
    // as well.
    _buttons[i]->SetActive(i < buttons.size());
    if (i < buttons.size()) _buttons[i]->Setup(buttons[i], Closer());
  }
  return *this;
}

PopUpBuilder& PopUpBuilder::WithToggle(const PopUpShowToggleData& toggleData) {
  _togglePanel->SetActive(true);
  _showTipToggle->Setup(toggleData);
  return *this;
}

PopUpBuilder& PopUpBuilder::WithAllowBackgroundClick(bool allow) {
  _allowBackgroundClick = allow;
  return *this;
}

PopUpBuilder& PopUpBuilder::WithBackgroundClick(PopUpAction action) {
  // This replaces the default, which closes the popup. The new action has to close it itself if
  // the popup is to go, and an empty one makes the tap do nothing.
  _backgroundClickAction = std::move(action);
  return *this;
}

PopUpBuilder& PopUpBuilder::WithDisplayer(IPopUpDisplayer& displayer) {
  _displayer = &displayer;
  return *this;
}

PopUpBuilder& PopUpBuilder::WithLocalizationKeys(PopUpLocalizationKeys keys) {
  _localizationKeys = std::move(keys);
  return *this;
}

// The popup may have to wait before it can close. Meanwhile it must not be answered a second time.
void PopUpBuilder::Hide() {
  for (PopUpButton* button : Object().GetComponentsInChildren<PopUpButton>()) button->Lock();
  _displayer->HidePopUp(Object());
}

// A tap while the popup is still appearing was meant for the button that has opened it.
void PopUpBuilder::BackgroundClick() {
  if (GetComponent<GameScreen::Window>()->Appearing()) return;
  if (_allowBackgroundClick && _backgroundClickAction) _backgroundClickAction();
}

bool PopUpBuilder::IsToggleOn() const { return _showTipToggle->GetToggle().IsOn(); }

void PopUpBuilder::OnFrame() {
  // A fixed label ignores `Reapply`, so only a text that comes from a function is written again.
  if (_titleLabel) _titleLabel->Reapply(*_title);
  if (_contentLabel) _contentLabel->Reapply(*_content);
}
