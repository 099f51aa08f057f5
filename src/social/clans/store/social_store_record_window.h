/*
 * Declares the window that lists the clan's gift boxes and card purchases. Each tab has its own
 * list, template and button, and both share one status sign. Select changes the tab and ShowTab
 * makes the controls agree with it, while ClanUpdated refills both lists whichever tab is open.
 */
#pragma once

#include "metagame/records/clans/clan.h"
#include "social/clans/store/store_record_cells.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

namespace ui {
class ListStatus;
}

// The record of the clan's store: the gift boxes, which can be claimed here too, and the cards that
// members have bought.
class SocialStoreRecordWindow final : public GameScreen::Window {
 public:
  enum class StoreRecordTab { Packs, Cards };
  using ClanPackBox = HandlerResponses::Clans::ClanPackBox;
  using ClanLogNotice = HandlerResponses::Clans::ClanLogNotice;

  // Takes the boxes by value, so the clan's own list keeps its order.
  static std::vector<ClanPackBox> Sort(std::vector<ClanPackBox> boxes) {
    return PackBoxes::Sort(std::move(boxes));
  }
  static bool HasAlert() { return PackBoxes::HasAlert(); }

  void Show() override;
  void ShowPacks() { Select(StoreRecordTab::Packs); }
  void ShowCards() { Select(StoreRecordTab::Cards); }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  Routine Refresh();
  // Fills the rows from the profile without loading anything. Does nothing while the window is
  // hidden or the player has no clan.
  void ClanUpdated();
  void Select(StoreRecordTab tab);
  void ShowTab();
  void Claim(SocialStoreRecordItemCell& cell);
  void OnClaimFinished(UniqueId kind, const std::vector<HandlerResponses::ChestRewards>* rewards,
                       bool succeeded, int state);

  // Show sets this back to Packs, so the last choice does not survive a reopening.
  StoreRecordTab _tab = StoreRecordTab::Packs;
  ui::BoundList<ClanPackBox> _boxes;
  ui::BoundList<ClanLogNotice> _notices;
  std::vector<UniqueId> _claimed;  // The kinds of the boxes that are being claimed from here.

  Ref<ListView> _packList, _cardList;
  Template<SocialStoreRecordItemCell> _packCell;
  Template<SocialStoreRecordCardItemCell> _cardCell;
  Ref<Button> _packsButton, _cardsButton;
  Ref<SceneObject> _packsOn, _cardsOn;
  Ref<ui::ListStatus> _status;
  FIELDS_AND(GameScreen::Window, _packList, _cardList, _packCell, _cardCell, _packsButton,
             _cardsButton, _packsOn, _cardsOn, _status)
};
