/*
 * Returns a mutable reference to one shared settings object, so callers see each other's changes.
 */
#include "core/analytics/analytics_data.h"

AnalyticsData& AnalyticsData::Data() { return Shared<AnalyticsData>(); }
