#pragma once

#include <functional>

#include "engine/storage/asset.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

namespace Game::Scripts::Util {

// One button of a tab bar. It is active, inactive, or hidden; a hidden one ignores switching.
class TabObject : public ui::Widget {
 public:
  // `page` shows while the tab is active; it may be null.
  void Setup(std::string tabKey, const LocalizationKey& label, SceneObject* page);
  // The name of an icon in assets/ui/icons/; an empty name hides the icon.
  void SetIcon(std::string_view name);
  // Any other picture in its place.
  void SetPicture(const Asset<Sprite>& picture);

  const std::string& Key() const { return key; }
  bool IsActive() const { return _activated; }
  bool Hidden() const { return _hidden; }
  void SetHidden(bool hidden) { _hidden = hidden; }

  virtual void ActivateRaw();
  virtual void DeactivateRaw();
  void Activate() { ActivateRaw(); }
  void Deactivate() { DeactivateRaw(); }
  // After either call, the tab is inactive.
  void ShowTab();
  void HideTab();
  void SetNotificationBadgeState(bool activate);

  // The first adds a callback, the second replaces one, and the third drops all.
  void RegisterOnClickCallback(std::function<void(const std::string&)> callback) {
    _onTabClick.push_back(std::move(callback));
  }
  void RegisterOnActivateCallback(std::function<void()> callback) {
    _onRawActivateCallback = std::move(callback);
  }
  void UnregisterOnClickCallback();
  void OnTabClick();
  void ActivateCallback();
  void RawActivateCallback();

 protected:
  void Wire(Wiring& w) override;
  void OnCreated() override;

  // For a derived tab to set; `ActivateCallback` runs it.
  std::function<void()> _onActivateCallback;

 private:
  void ShowLook(bool active);
  void ShowPage(bool shown);

  bool _activated = false, _hidden = false;
  std::vector<std::function<void(const std::string&)>> _onTabClick;
  std::function<void()> _onRawActivateCallback;

  std::string key;
  Ref<SceneObject> activatedObject, deactivatedObject;
  Ref<Text> _label;
  Ref<Image> _icon;
  Link<SceneObject> screenToPresent;
  Optional<SceneObject> notification;
  FIELDS(key, activatedObject, deactivatedObject, _label, _icon, screenToPresent, notification)
};

}  // namespace Game::Scripts::Util

using Game::Scripts::Util::TabObject;
