// The popups that suggest an improvement before a battle. Accepting leads to the suggestion's page,
// and refusing goes on with the battle. Nothing shows them at present.
#pragma once

#include "garage/advisors/advise_window.h"
#include "ui/screens/keys.h"

// Suggests a tank, a pattern or a decal.
class AdvisePopupSceneObjectWindow final : public AdviseWindow {
 public:
  static AdviseType ObjectToAdviseType(const Advice& advice);

  void TakeAdvise(const Advice& advice) override;
  void AcceptAdvise() override;
  void RefuseAdvise();

 private:
  void Wire(Wiring& w) override;

  AdviseType _adviseType = AdviseType::None;
  Advice _advised;
  Ref<Text> _message;
  Ref<Image> _picture;
  Ref<Button> _garageAdviseButton, _customsAdviseButton;
  FIELDS_AND(GameScreen::Window, _message, _picture, _garageAdviseButton, _customsAdviseButton)
};

// Suggests to claim or to buy an upgrade.
class AdvisePopupUpgradeWindow final : public AdviseWindow {
 public:
  // The window asks for one of the two, by its key.
  AdviseType Type() const;

  void TakeAdvise(const Advice& advice) override;
  void AcceptAdvise() override;
  void RefuseAdvise();

 private:
  void Wire(Wiring& w) override;

  std::shared_ptr<BuyablePartUpgrade> _advised;
  Ref<Text> _message;
  FIELDS_AND(GameScreen::Window, _message)
};

namespace Windows {
inline const ui::Key<AdvisePopupSceneObjectWindow> AdviseBeforeBattleWindow{
    "AdviseBeforeBattleWindow"};
inline const ui::Key<AdvisePopupUpgradeWindow> AdviseUpgradeToClaimBeforeBattleWindow{
    "AdviseUpgradeToClaimBeforeBattleWindow"};
inline const ui::Key<AdvisePopupUpgradeWindow> AdviseBuyUpgradeBeforeBattleWindow{
    "AdviseBuyUpgradeBeforeBattleWindow"};
}  // namespace Windows
