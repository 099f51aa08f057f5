// Measures in real time how long the player waits. A timer that ends records the module event of
// its name with "elapsedTime" in milliseconds. Starting a running timer, or ending one that does
// not run, does nothing.
#pragma once

#include <string_view>

namespace ZRV::Modules::GameQualityAnalytics {

// Starts the start-up timer, once. Every other operation implies it.
void Initialize();
void EndStartupLoading();

void StartMatchmaking();
// A match was found.
void EndMatchmaking();
// The search was given up, or has failed.
void CancelMatchmaking();

void StartGameLoading();
void EndGameLoading();

void StartCustomMetric(std::string_view name);
// Ends the timer without an event.
void CancelCustomMetric(std::string_view name);
void EndCustomMetric(std::string_view name);

}  // namespace ZRV::Modules::GameQualityAnalytics

namespace GameQualityAnalytics = ZRV::Modules::GameQualityAnalytics;
