#pragma once

#include "core/types/unique_id.h"
#include "engine/canvas/scrolling/list_view.h"
#include "metagame/records/clans/clan_war.h"
#include "ui/widget.h"
#include "ui/widgets/scrolling/bound_list.h"

class ClanWarCellView;
namespace ui {
class ListStatus;
}

// The last ten wars of any clan, the newest first.
class ClanWarList final : public ui::Widget {
 public:
  // Empties the list, and fills it when it is visible and the server has answered. A later call
  // replaces this one.
  void Load(UniqueId clanId);
  const auto& Wars() const { return _wars.Rows(); }

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  Routine Fetch();

  UniqueId _clanId;
  bool _waits = false;  // The list is not loaded yet.
  ui::BoundList<HandlerResponses::Clans::ClanWarResult> _wars;
  RoutineHandle _fetchHistoryRoutine;

  Ref<ListView> _clanWarHistoryScroller;
  Template<ClanWarCellView> _clanWarCellView;
  Ref<ui::ListStatus> _status;
  FIELDS(_clanWarHistoryScroller, _clanWarCellView, _status)
};
