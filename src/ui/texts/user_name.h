#pragma once

#include "engine/math/color.h"
#include "platform/localization/localization_key.h"
#include "profile/fwd.h"
#include "ui/widget.h"

namespace HandlerResponses {
struct VipInfo;
}

// A player's name wherever it shows, gilded and crowned for a VIP. The label reads tags, so a name
// from outside goes through `Utils::EscapeTags` first.
class UserName final : public ui::Widget {
 public:
  void Setup(const User::Profile& profile);
  void Setup(std::string userName, bool isPrime);
  void Setup(std::string userName, const HandlerResponses::VipInfo& vipInfo);
  void IsVip(bool isVip, Color color = Color::White());

  const std::string& NameText() const;
  Color NameColor() const;
  void SetNameColor(Color color);

 private:
  void OnAssembled() override;
  void CheckEnableButton(bool isPrime);
  void OpenPrimeDescriptionPopup();

  Optional<Image> _primeIcon;
  Optional<Text> _primeLevel;
  Ref<Text> _name;
  Ref<GradientEffect> _userName;
  bool _clickable = false;  // A tap on a VIP's name tells what the crown means.
  LocalizationKey _primeDescription = "userName.primeDescription";
  FIELDS(_primeIcon, _primeLevel, _name, _clickable, _primeDescription)
};
