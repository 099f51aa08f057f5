// What the lower layers ask of the game. Each of these puts its answers in the place of their
// defaults.
#pragma once

namespace App {

void ProvideBattleHost();
void ProvideDefinitionHost();
void ProvidePlayerSource();
void ProvideProfileHost();
void ProvideScreenHooks();

}  // namespace App
