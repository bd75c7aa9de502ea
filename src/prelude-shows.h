// The prelude of all that is no rule: it adds what panels are made of.
#pragma once

#include "prelude.h"

// These rely on the standard library being there.
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
