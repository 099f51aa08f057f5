/*
 * Asks the player for a name and reports the answer once through Chosen, where an empty text means
 * cancelled. The button, the submitted field, the cancel button and the back key all end in
 * Choose, which raises the event and then destroys the sheet.
 */
#include "social/accounts/sign_in_sheet.h"

#include "app/services.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/text/text.h"
#include "engine/input/input.h"
#include "engine/world/component_class.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SignInSheet);

void SignInSheet::Wire(Wiring& w) {
  w.Click(_signInButton, [this] { ChooseTyped(); });
  w.Click(_cancelButton, [this] { Choose(""); });
  w.Changed(_name, [this](const std::string&) { ShowButton(); });
}

void SignInSheet::Setup(LocalSignIn::Network network) {
  using enum LocalSignIn::Network;
  _network->SetText(LocalizationKey(network == Facebook     ? "accounts.facebook"
                                    : network == GooglePlay ? "accounts.googlePlay"
                                                            : "accounts.apple")
                        .GetLocalized());
  _name->Submitted.Bind(this, [this](const std::string&) { ChooseTyped(); });
  _name->Focus();
  ShowButton();
  if (auto* screens = App::ScreenManager()) _guard = screens->ForbidDismiss(*this);
}

void SignInSheet::ShowButton() { _signInButton->SetInteractable(!TypedName().empty()); }

// Removes spaces around the name, because they would lead to another account.
std::string SignInSheet::TypedName() const { return std::string(Trim(_name->GetText())); }

// Submitting the field does not go through the button, so a blank name is stopped here too. Three
// spaces are trimmed to an empty text, which would otherwise count as a cancel.
void SignInSheet::ChooseTyped() {
  if (const std::string name = TypedName(); !name.empty()) Choose(name);
}

void SignInSheet::Choose(const std::string& name) {
  // The first choice wins. The flag is set before the event, so a listener that leads back here
  // cannot raise it again.
  if (std::exchange(_chosen, true)) return;
  Chosen.Raise(name);
  Object().Destroy();  // The guard holds to the end of the frame, so the back key does no more.
}

void SignInSheet::OnFrame() {
  if (Service<Input>().Up(Key::Escape)) Choose("");
}
