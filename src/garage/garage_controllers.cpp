/*
 * Stores the main camera given at construction and returns it by reference.
 */
#include "garage/garage_controllers.h"

#include "engine/graphics/camera.h"

GarageControllers::GarageControllers(Camera& mainCamera) : _mainCamera(&mainCamera) {}

Camera& GarageControllers::MainCamera() const { return *_mainCamera; }
