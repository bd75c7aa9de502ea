// The prelude of all that is no rule: it adds what panels are made of.
#pragma once

#include "prelude.h"

// The engine's headers need the standard library, which the prelude includes.
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
