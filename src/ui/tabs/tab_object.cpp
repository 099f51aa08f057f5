/*
 * Shows a tab as active or inactive by swapping two objects, and shows or hides its page with
 * them. A click only hands the key to the registered callbacks; the look changes when ActivateRaw
 * or DeactivateRaw is called in return. The flags _activated and _hidden decide which of these
 * calls have an effect.
 */
#include "ui/tabs/tab_object.h"

#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/build/dressing.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

namespace Game::Scripts::Util {

REGISTER_COMPONENT(TabObject);

void TabObject::Wire(Wiring& w) {
  w.OwnClick(&TabObject::OnTabClick);
  w.StartsHidden(activatedObject, notification);
}

void TabObject::OnCreated() {
  if (!GetComponent<Button>()) Log::Error("TabObject {} is missing a button component!", key);
}

void TabObject::Setup(std::string tabKey, const LocalizationKey& label, SceneObject* page) {
  key = std::move(tabKey);
  screenToPresent = page;
  ui::ShowKey(*_label, label);
}

void TabObject::SetIcon(std::string_view name) {
  SetPicture(name.empty() ? Asset<Sprite>() : ui::Theme::Icon(name));
}

void TabObject::SetPicture(const Asset<Sprite>& picture) { ui::ShowOrHide(*_icon, picture); }

void TabObject::ActivateRaw() {
  if (_hidden) return;
  ShowLook(true);
  ui::Sounds().PlayTabsAndJoinButtons();
  ShowPage(true);
  // Runs a copy, because the callback may replace or drop itself. On a switch from inactive,
  // IsActive is still false inside it.
  if (const auto callback = _onRawActivateCallback) callback();
  _activated = true;
}

void TabObject::DeactivateRaw() {
  if (_hidden) return;
  ShowLook(false);
  ui::Sounds().PlayTabsAndJoinButtons();
  ShowPage(false);
  _activated = false;
}

void TabObject::ShowTab() {
  // DeactivateRaw would not do here: it ignores a hidden tab, and it plays a sound.
  ShowLook(false);
  ShowPage(false);
  SetActive(true);
  _activated = _hidden = false;
}

void TabObject::HideTab() {
  activatedObject->SetActive(false);
  deactivatedObject->SetActive(false);
  ShowPage(false);
  SetActive(false);
  _activated = false;
  // From here on ActivateRaw does nothing, so a switch of the bar cannot bring the page back.
  _hidden = true;
}

void TabObject::SetNotificationBadgeState(bool activate) {
  if (notification) notification->SetActive(activate);
}

void TabObject::UnregisterOnClickCallback() {
  _onTabClick.clear();
  _onActivateCallback = _onRawActivateCallback = nullptr;
}

void TabObject::OnTabClick() {
  // A tap on the tab that is already active is ignored.
  if (_activated) return;
  // The copy lets a callback register or drop callbacks while the loop runs.
  for (const auto& callback : std::vector(_onTabClick)) callback(key);
}

void TabObject::ActivateCallback() {
  if (const auto callback = _onActivateCallback) callback();
}

void TabObject::RawActivateCallback() {
  // Runs the callback and shows the page, but leaves the look and _activated as they are.
  if (const auto callback = _onRawActivateCallback) callback();
  ShowPage(true);
}

void TabObject::ShowLook(bool active) {
  activatedObject->SetActive(active);
  deactivatedObject->SetActive(!active);
}

void TabObject::ShowPage(bool shown) {
  if (screenToPresent) screenToPresent->SetActive(shown);
}

}  // namespace Game::Scripts::Util
