// Lets the game use the engine's names without `engine::`. For headers that use objects, components and other basics of the engine.
#pragma once
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/core/Map.h"
#include "engine/core/Object.h"
#include "engine/core/Own.h"
#include "engine/core/Ref.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Vector.h"

using namespace engine;
