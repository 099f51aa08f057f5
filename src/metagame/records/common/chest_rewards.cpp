/*
 * Holds the explicit instantiation of the ChestRewards type description that chest_rewards.h
 * declares extern.
 */
#include "metagame/records/common/chest_rewards.h"

#include "engine/fields/type.h"

template const Type& engine::TypeOf<HandlerResponses::ChestRewards>();
