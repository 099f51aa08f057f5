/*
 * Declares the carousel of running offers: a cell view for one offer and the button that pages
 * through them. The button keeps the offers as rows of a bound list and the place of the one on
 * show in _selected; paging goes through GoTo, whichever way the player moves. A cell view reports
 * the end of its offer by id through offerExpired.
 */
#pragma once

#include "commerce/offer_buttons/offer_buttons.h"
#include "commerce/offer_carousel/offer_cells.h"
#include "ui/kit/marks.h"
#include "ui/widgets/scrolling/bound_list.h"

// One offer in the carousel. Several icons fade into each other.
class SingleOfferCellView : public ui::Cell {
 public:
  void Setup(const OfferCellData& offer, float autoChangeSeconds);

  Event<UniqueId> offerExpired;

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void ShowIcon();
  void ShowStock();

  OfferCellData _offer;
  size_t _icon = 0;
  float _shownFor = 0, _swapSeconds = 0;

  Ref<Image> _face, _iconImage;
  Ref<Text> _title, _note, _tier, _stock;
  Ref<SceneObject> _noteTag, _newTag, _vipMark;
  Ref<ui::TimerChip> _timeLeft;
  FIELDS_AND(ui::Cell, _face, _iconImage, _title, _note, _tier, _stock, _noteTag, _newTag, _vipMark,
             _timeLeft)
};

// The right panel's button that pages through all running offers, one after another.
class MultipleOffersButton final : public RightBarButton {
 public:
  // The reference leads into the button's own list, so a caller that needs the offers for longer
  // than the button lives must copy them.
  const std::vector<OfferCellData>& OffersData() const { return _offers.Rows(); }
  // Neither neighbour is checked here: with three offers, GoTo gets 3 after the last one and -1
  // before the first.
  void GoToNextOffer() { GoTo(_selected + 1); }
  void GoToPreviousOffer() { GoTo(_selected - 1); }

  void Refresh() override;

 private:
  void OnAssembled() override;
  void OnCreated() override;
  void Step() override;
  void GoTo(int offer);
  void Select(int offer);
  void ShowDots();
  // The line under the button, for the offer on show.
  void ShowTip();

  ui::BoundList<OfferCellData> _offers;
  int _selected = 0;
  float _sinceChange = 0;
  bool _stale = false;

  Ref<ListView> _list;
  Template<SingleOfferCellView> _cell;
  Ref<SceneObject> _dots;
  Template<SelectionDot> _dot;
  Ref<Text> _tipsText;
  LocalizationKey _tipsKey = "offerButton.tip";
  float _autoChangeOfferSeconds = 5;
  FIELDS_AND(RightBarButton, _list, _cell, _dots, _dot, _tipsText, _tipsKey,
             _autoChangeOfferSeconds)
};
