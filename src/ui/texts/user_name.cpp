/*
 * Puts a player's name on a label, gilds it for a VIP and can open a popup about it on a tap. The
 * other Setup overloads go through the one with a flag and then adjust its result. Assembly adds
 * the gradient and the button, so it has to come before any Setup.
 */
#include "ui/texts/user_name.h"

#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "metagame/records/common/badges.h"
#include "profile/profile.h"
#include "ui/popups/popup.h"
#include "ui/texts/player_text.h"
#include "ui/texts/vip_name.h"

REGISTER_COMPONENT(UserName);

void UserName::OnAssembled() {
  ui::Widget::OnAssembled();
  _userName = &_name->Object().GetOrAddComponent<GradientEffect>();
  if (_clickable)
    Object().GetOrAddComponent<Button>().Clicked.Bind(this, &UserName::OpenPrimeDescriptionPopup);
}

void UserName::Setup(const User::Profile& profile) {
  Setup(Utils::EscapeTags(profile.Nickname()), profile.IsPrime());
  // The call above gilds by IsPrime, and this one has the last word: a prime player who is no VIP
  // keeps the icon but gets a white name.
  IsVip(profile.IsVip());
}

void UserName::Setup(std::string userName, bool isPrime) {
  _name->SetText(std::move(userName));
  if (_primeIcon) _primeIcon->SetActive(isPrime);
  IsVip(isPrime);
  CheckEnableButton(isPrime);
}

void UserName::Setup(std::string userName, const HandlerResponses::VipInfo& vipInfo) {
  Setup(std::move(userName), vipInfo.isVip);
  if (!_primeLevel) return CheckEnableButton(false);
  _primeLevel->SetActive(vipInfo.isVip);
  _primeLevel->SetText(std::to_string(vipInfo.vipLevel));
}

void UserName::IsVip(bool isVip, Color color) { Utils::ShowVipName(isVip, _userName, color); }

const std::string& UserName::NameText() const { return _name->GetText(); }
Color UserName::NameColor() const { return _name->GetColor(); }
void UserName::SetNameColor(Color color) { _name->SetColor(color); }

void UserName::CheckEnableButton(bool isPrime) {
  // OnAssembled adds the button just for a clickable name, so another name may have none to
  // switch.
  if (_clickable) GetComponent<Button>()->SetEnabled(isPrime);
}

void UserName::OpenPrimeDescriptionPopup() {
  PopUp::Build().WithOk("PRIME", _primeDescription).Show();
}
