/*
 * Counts overlapping loads, so that one overlay serves them all.
 */
#include "ui/widgets/widget_host.h"

#include "engine/world/component_class.h"
#include "engine/world/world.h"

REGISTER_COMPONENT(UILoading)
    .Operation("OnStartLoading", &UILoading::OnStartLoading)
    .Operation("OnLoaded", &UILoading::OnLoaded);

void UILoading::OnStartLoading() {
  ++_count;
  Service<ui::WidgetHost>().ShowUILoadingScreen(_loadingKey.GetLocalized());
}

void UILoading::OnLoaded() {
  // The floor of 0 keeps a surplus OnLoaded from cancelling out a later start.
  _count = std::max(_count - 1, 0);
  if (_count == 0) Service<ui::WidgetHost>().HideUILoadingScreen();
}
