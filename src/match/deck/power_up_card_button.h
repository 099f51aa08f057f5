#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/canvas/events/pointer_handlers.h"
#include "engine/math/color.h"
#include "match/hud/hud_panel.h"
#include "platform/localization/localization_key.h"

class PowerUpControllerBase;
class TankController;

// One slot of the deck. The server decides; the button shows what it was told:
//   ready -> pending (asked) -> running (confirmed) -> cooling (by the tank's state) -> ready
// It is finished once its cards have run out. While its card runs it stays in sight, even with the
// deck closed. Whoever slides over it aims, and doesn't play the card.
class PowerUpCardButton final : public HudPanel, public IDragHandler {
 public:
  Event<PowerUpCardButton&> EventActivated;

  // Without a card the slot is empty.
  void Init(int slot, Def<PowerUpCardData> card, TankController& owner);
  int Slot() const { return _slot; }
  // Null for an empty slot, and once the card has run out.
  const Def<PowerUpCardData>& CardData() const { return _card; }
  bool Empty() const { return !_card; }
  int Amount() const;
  bool Activated() const { return _activated; }
  bool InCoonling() const { return _coonling; }
  // False while it slides in or out.
  bool Interactable() const { return _open && _presence == 1; }
  std::string UseMessage() const;

  void Show() { _open = true; }
  void Dismiss() { _open = false; }
  void ActivateButton();
  void PowerUpRequested();
  void PowerUpFailed() { _pending = false; }
  // Call it when the connection was lost, and with it the answer or the effect that the button
  // waits for.
  void StopWaiting();
  void PowerUpActivated(float time);
  // False if the button follows another effect already.
  bool AttachController(PowerUpControllerBase& controller);
  void UpdateConnlingTime(float seconds);
  void SetStopUsing(bool stop);
  // The fourth slot is locked unless a commander opens it.
  void SetLocked(bool locked);
  // An empty text shows the arrow alone.
  void ShowTip(bool show, std::string_view text = {});

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  bool CanBePressed() const;
  void FollowEffect();
  void EndEffect();
  void Paint();

  Ref<CanvasGroup> _face;
  Ref<Button> _button;
  Ref<Image> _thumbnail, _cardOutline, _inativeBg, _connlingTimeBg, _damage;
  Ref<Text> _timeElapsedText, _connlingTimeText, _propName, _amountText, _tipText;
  Ref<SceneObject> _empty, _loading, _prop, _unlockCard, _noUserCard;
  // The colours of the outline, by the card's rarity.
  std::vector<Color> _outlines;
  Color _outlineDisabled, _coonlingColor, _nouserCardColor;
  LocalizationKey _battlefieldPromptPropsKey = "hud.deck.used";

  int _slot = 0;
  Def<PowerUpCardData> _card;
  Ref<TankController> _owner;
  Ref<PowerUpControllerBase> _controller;
  bool _open = false, _pending = false, _activated = false, _coonling = false;
  bool _controllerAttached = false, _isStopUsing = false, _aboveTier = false, _locked = false;
  bool _wasted = false;  // Playing the card now would do nothing.
  float _presence = 0, _lingering = 0, _totalConnlingTime = 0, _time = 0;
  FIELDS(_face, _button, _thumbnail, _cardOutline, _inativeBg, _connlingTimeBg, _damage,
         _timeElapsedText, _connlingTimeText, _propName, _amountText, _tipText, _empty, _loading,
         _prop, _unlockCard, _noUserCard, _outlines, _outlineDisabled, _coonlingColor,
         _nouserCardColor, _battlefieldPromptPropsKey)
};
