#pragma once

// `TankNetwork::GameTeam`. Everyone in a free-for-all battle is of `None`.
enum class GameTeam { A = 0, B = 1, None = 4 };
